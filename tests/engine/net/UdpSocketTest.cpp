#include "engine/net/UdpSocket.h"

#include "engine/net/LocalSocket.h"

#include <gtest/gtest.h>

#include <thread>

namespace Engine {

struct UdpSocketTest : testing::Test {
    // Sends everything that a peer gets back to where it came from.
    static void Echo(const LocalSocket& peer, std::string_view suffix)
    {
        char bytes[100];
        sockaddr_in client{};
        socklen_t size = sizeof(client);
        ssize_t count =
            recvfrom(peer.Handle(), bytes, sizeof(bytes), 0, reinterpret_cast<sockaddr*>(&client), &size);
        std::string answer = std::string(bytes, count).append(suffix);
        sendto(peer.Handle(), answer.data(), answer.size(), 0, reinterpret_cast<sockaddr*>(&client), size);
    }

    LocalSocket peer = LocalSocket::Bind(SOCK_DGRAM);
    UdpSocket socket;
};

TEST_F(UdpSocketTest, TalksWithItsPeer)
{
    socket.Connect("localhost", peer.Port());
    socket.Send("hello");
    Echo(peer, "!");
    auto answer = socket.Receive(10);
    ASSERT_TRUE(answer);
    EXPECT_EQ(ByteView(answer->bytes).Text(), "hello!");
    EXPECT_EQ(answer->sender, "127.0.0.1:" + std::to_string(peer.Port()));
    EXPECT_FALSE(socket.Receive(0));
}

TEST_F(UdpSocketTest, CloseEndsAWaitingReceive)
{
    std::thread closer([&] { socket.Close(); });
    EXPECT_FALSE(socket.Receive(100));
    closer.join();
    EXPECT_FALSE(socket.Receive(100));
}

TEST_F(UdpSocketTest, FailuresAreErrors)
{
    EXPECT_THROW(socket.Connect("no host", 1), UdpError);
    EXPECT_THROW(socket.Send("to nobody"), UdpError);
}

}

#pragma once

#include "sdk/files/KitFiles.h"
#include "sdk/requests/ServerResponse.h"
#include "sdk/support/SupportRecords.h"

namespace ZandorraSDK {

class Localization;
class SupportServer;

// The questions that players ask often, with their answers, in the player's language.
class SupportQuestions final : public Manager {
public:
    // Takes the questions from the device if it has the newest ones, else from the server, which said where
    // they are.
    Task<ServerResult> Load(Faq faq);
    const List<Topic>& Topics() const { return _topics; }

    // None for one that isn't there.
    const Question* Find(const String& id) const;
    const Topic* TopicOf(const String& questionId) const;
    // Finds the questions with these words in their title or among their keywords.
    std::vector<const Question*> Search(std::string_view words) const;

    // Whether the answer has helped. None until the player has said so.
    std::optional<bool> IsHelpful(const String& questionId) const;
    void Vote(const String& questionId, bool isHelpful);
    void TakeBackVote(const String& questionId);

private:
    Inject<SupportServer> _server{this};
    Inject<KitFiles> _files{this};
    Inject<Localization> _texts{this};

    List<Topic> _topics;
    std::map<std::string, bool> _votes;
};

}

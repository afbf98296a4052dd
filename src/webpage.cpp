#include <webkit2/webkit2.h>

#include <iostream>
#include <string>
#include <string_view>

// Shows a web page for the game in a window of its own. On the standard output it tells what happens there:
// "address URL", "message TEXT" and "failed". On the standard input it hears "back", "forward", "reload" and
// "clear". It ends with its window, or with the game. Without a display it ends at once and says nothing.

namespace {

void Say(const std::string& line)
{
    std::cout << line << std::endl;
}

// The address changes as soon as the player leaves a page, but until the next one has come the old one can
// still send messages. These must not count as the next one's.
void OnLoad(WebKitWebView* view, WebKitLoadEvent event, void* window)
{
    if (event != WEBKIT_LOAD_COMMITTED)
        return;
    const char* address = webkit_web_view_get_uri(view);
    gtk_window_set_title(GTK_WINDOW(window), address); // so that the player sees whom he pays
    Say(std::string("address ") + address);
}

void OnMessage(WebKitUserContentManager*, WebKitJavascriptResult* result, void*)
{
    char* text = jsc_value_to_string(webkit_javascript_result_get_js_value(result));
    std::string message = text;
    g_free(text);
    for (char& letter : message) {
        if (letter == '\n')
            letter = ' ';
    }
    Say("message " + message);
}

gboolean OnFailure(WebKitWebView*, WebKitLoadEvent, const char*, GError* error, void*)
{
    // The page stays when it leads to another one before it has come, to a file or to another program.
    bool stays = g_error_matches(error, WEBKIT_NETWORK_ERROR, WEBKIT_NETWORK_ERROR_CANCELLED) ||
                 g_error_matches(error, WEBKIT_POLICY_ERROR, WEBKIT_POLICY_ERROR_CANNOT_SHOW_URI) ||
                 g_error_matches(
                     error, WEBKIT_POLICY_ERROR, WEBKIT_POLICY_ERROR_FRAME_LOAD_INTERRUPTED_BY_POLICY_CHANGE);
    if (!stays)
        Say("failed");
    return false;
}

// What wants a window of its own, as the pages of banks do, takes this one.
GtkWidget* OnNewWindow(WebKitWebView* view, WebKitNavigationAction* action, void*)
{
    WebKitURIRequest* request = webkit_navigation_action_get_request(action);
    if (std::string_view(webkit_uri_request_get_uri(request)).starts_with("http")) // no empty one
        webkit_web_view_load_request(view, request);
    return nullptr;
}

gboolean OnWish(GIOChannel* input, GIOCondition, void* data)
{
    auto* view = static_cast<WebKitWebView*>(data);
    char* line = nullptr;
    if (g_io_channel_read_line(input, &line, nullptr, nullptr, nullptr) != G_IO_STATUS_NORMAL) {
        gtk_main_quit();
        return false;
    }
    std::string wish = g_strchomp(line);
    g_free(line);
    if (wish == "back")
        webkit_web_view_go_back(view);
    else if (wish == "forward")
        webkit_web_view_go_forward(view);
    else if (wish == "reload")
        webkit_web_view_reload(view);
    else if (wish == "clear")
        webkit_website_data_manager_clear(webkit_web_view_get_website_data_manager(view),
            WEBKIT_WEBSITE_DATA_ALL, 0, nullptr, nullptr, nullptr);
    return true;
}

}

int main(int count, char** arguments)
{
    if (count != 2 || !gtk_init_check(nullptr, nullptr))
        return 1;

    // Keeps no cookies, so that the next player isn't taken for this one.
    WebKitWebContext* memory = webkit_web_context_new_ephemeral();
    WebKitUserContentManager* messages = webkit_user_content_manager_new();
    webkit_user_content_manager_register_script_message_handler(messages, "game");
    auto* view = WEBKIT_WEB_VIEW(
        g_object_new(WEBKIT_TYPE_WEB_VIEW, "web-context", memory, "user-content-manager", messages, nullptr));
    webkit_settings_set_hardware_acceleration_policy(
        webkit_web_view_get_settings(view), WEBKIT_HARDWARE_ACCELERATION_POLICY_NEVER);

    GtkWidget* window = gtk_window_new(GTK_WINDOW_TOPLEVEL);
    gtk_window_set_default_size(GTK_WINDOW(window), 480, 720);
    gtk_window_set_position(GTK_WINDOW(window), GTK_WIN_POS_CENTER);
    gtk_window_set_keep_above(GTK_WINDOW(window), true);
    gtk_container_add(GTK_CONTAINER(window), GTK_WIDGET(view));

    // The game has such a bar, too, but this window covers it.
    GtkWidget* bar = gtk_header_bar_new();
    gtk_header_bar_set_show_close_button(GTK_HEADER_BAR(bar), true);
    gtk_header_bar_set_decoration_layout(GTK_HEADER_BAR(bar), ":close"); // leaves room for the address
    auto add = [&](const char* icon, auto* action) {
        GtkWidget* button = gtk_button_new_from_icon_name(icon, GTK_ICON_SIZE_BUTTON);
        g_signal_connect_swapped(button, "clicked", G_CALLBACK(action), view);
        gtk_header_bar_pack_start(GTK_HEADER_BAR(bar), button);
    };
    add("go-previous-symbolic", &webkit_web_view_go_back);
    add("go-next-symbolic", &webkit_web_view_go_forward);
    add("view-refresh-symbolic", &webkit_web_view_reload);
    gtk_window_set_titlebar(GTK_WINDOW(window), bar);

    g_signal_connect(messages, "script-message-received::game", G_CALLBACK(OnMessage), nullptr);
    g_signal_connect(view, "load-changed", G_CALLBACK(OnLoad), window);
    g_signal_connect(view, "load-failed", G_CALLBACK(OnFailure), nullptr);
    // The page may ask for its end, and one that has crashed can't be used any more.
    g_signal_connect_swapped(view, "close", G_CALLBACK(gtk_widget_destroy), window);
    g_signal_connect(view, "web-process-terminated",
        G_CALLBACK(+[](WebKitWebView*, int, void*) { Say("failed"); }), nullptr);
    g_signal_connect(view, "create", G_CALLBACK(OnNewWindow), nullptr);
    g_signal_connect(window, "destroy", G_CALLBACK(gtk_main_quit), nullptr);
    g_io_add_watch(g_io_channel_unix_new(0), GIOCondition(G_IO_IN | G_IO_HUP), OnWish, view);

    gtk_widget_show_all(window);
    webkit_web_view_load_uri(view, arguments[1]);
    gtk_main();
}

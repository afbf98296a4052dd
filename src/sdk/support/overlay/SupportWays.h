#pragma once

#include "sdk/overlay/Overlay.h"
#include "sdk/support/SupportRecords.h"

namespace Engine {
class Views;
}

// Where the support's overlay can go. Each state has a source of its own, with its window and its template.
// From most of them there is a way back; without one it closes the overlay.
namespace ZandorraSDK {

Overlay::Way FaqStart(); // loads the questions
Overlay::Way FaqList(std::string search = {});
Overlay::Way TopicList(Overlay::Way previous, Topic topic, std::string search = {});
// The question's pictures have to be loaded already.
Overlay::Way QuestionPage(Overlay::Way previous, Question question, std::string search = {});

Overlay::Way TicketListStart(); // loads them
Overlay::Way TicketList(Overlay::Way previous);
// `questionId` names the question whose answer didn't help.
Overlay::Way TicketConfirm(Overlay::Way previous, String questionId = {});
Overlay::Way TicketForm(Overlay::Way previous, String questionId = {});
Overlay::Way TicketFormOfList(Overlay::Way list);
Overlay::Way TicketChat(Overlay::Way previous, TicketWithMessages ticket);
Overlay::Way TicketStart(Overlay::Way previous, String id); // loads one

// Add the templates of these windows.
void AddFaqList(Views& views);
void AddQuestionPage(Views& views);
void AddTicketList(Views& views);
void AddTicketConfirm(Views& views);
void AddTicketForm(Views& views);
void AddTicketChat(Views& views);

}

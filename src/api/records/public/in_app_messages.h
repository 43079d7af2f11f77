/*
 * Holds the messages that are fetched for a context and shown as popups, with their buttons, and
 * the requests that report back on them or register for push notifications. The delivery_id runs
 * through it all: it comes with a message and goes back in the feedback.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// News from the publisher, shown as popups.

enum class InAppMessageContentButtonAction { OpenLink, OpenScreen, None };

void Describe(EnumNames<InAppMessageContentButtonAction>& names);

struct InAppMessageContentButton {
  std::string text;
  // Starts as OpenLink and not as None, so a button that should do nothing has to say so.
  InAppMessageContentButtonAction action = InAppMessageContentButtonAction::OpenLink;
  std::string target, target_id;

  static void Describe(Fields<InAppMessageContentButton>& fields);
};

struct InAppMessageContentActionButton {
  std::string text, url, fallbackurl;

  static void Describe(Fields<InAppMessageContentActionButton>& fields);
};

struct InAppMessageContentActionButtons {
  // Three optional members and not a list, so the second can be there without the first; test each
  // one.
  std::optional<InAppMessageContentActionButton> first, second, third;

  static void Describe(Fields<InAppMessageContentActionButtons>& fields);
};

struct InAppMessageContent {
  std::string type, headline, body, image, video_id, action_url, endcard_url;
  std::optional<InAppMessageContentButton> button;
  std::optional<InAppMessageContentActionButtons> action_buttons;
  std::string subtitle;

  static void Describe(Fields<InAppMessageContent>& fields);
};

struct InAppMessage {
  std::string delivery_id, appearance;
  // May be missing, so test it before reading a headline or a button.
  std::optional<InAppMessageContent> content;

  static void Describe(Fields<InAppMessage>& fields);
};

struct GetMessagesRequest {
  std::string context;

  static void Describe(Fields<GetMessagesRequest>& fields);
};

struct GetMessagesResponse {
  std::vector<InAppMessage> messages;

  static void Describe(Fields<GetMessagesResponse>& fields);
};

struct SendMessageFeedbackRequest {
  std::string delivery_id, action;

  static void Describe(Fields<SendMessageFeedbackRequest>& fields);
};

struct RegisterPushNotificationsRequest {
  std::string service, token;

  static void Describe(Fields<RegisterPushNotificationsRequest>& fields);
};

}  // namespace OrvikGames::Tamsic

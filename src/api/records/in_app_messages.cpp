/*
 * Describes in-app messages, the requests that fetch them and report on them, and the registration
 * for push notifications. A message wraps its content, which in turn can hold a button and a group
 * of action buttons.
 */
#include "api/records/in_app_messages.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<InAppMessageContentButtonAction>& names) {
  using enum InAppMessageContentButtonAction;
  // The chain ends with WrittenByName, which the names of ClanMessageType do without, so do not
  // assume that both enums are written alike.
  names(OpenLink, "OpenLink")(OpenScreen, "OpenScreen")(None, "None").WrittenByName();
}

void InAppMessageContentButton::Describe(Fields<InAppMessageContentButton>& fields) {
  using Self = InAppMessageContentButton;
  // "targetID" ends in a capital D, unlike "deliveryId" and "videoId"; the spelling is part of the
  // format.
  fields("text", &Self::text)("action", &Self::action)("target", &Self::target)("targetID", &Self::target_id);
}

void InAppMessageContentActionButton::Describe(Fields<InAppMessageContentActionButton>& fields) {
  using Self = InAppMessageContentActionButton;
  // "fallbackurl" is all lower case, although the content's "actionUrl" is not.
  fields("text", &Self::text)("url", &Self::url)("fallbackurl", &Self::fallbackurl);
}

void InAppMessageContentActionButtons::Describe(Fields<InAppMessageContentActionButtons>& fields) {
  using Self = InAppMessageContentActionButtons;
  // The buttons have three named places instead of a list, so a fourth needs a new member and key.
  fields("first", &Self::first)("second", &Self::second)("third", &Self::third);
}

void InAppMessageContent::Describe(Fields<InAppMessageContent>& fields) {
  using Self = InAppMessageContent;
  fields("type", &Self::type)("headline", &Self::headline)("body", &Self::body)("image", &Self::image);
  fields("videoId", &Self::video_id)("actionUrl", &Self::action_url)("endcardUrl", &Self::endcard_url);
  // "button" and "actionButtons" are separate keys for different records.
  fields("button", &Self::button)("actionButtons", &Self::action_buttons)("subtitle", &Self::subtitle);
}

void InAppMessage::Describe(Fields<InAppMessage>& fields) {
  using Self = InAppMessage;
  fields("deliveryId", &Self::delivery_id)("appearance", &Self::appearance)("content", &Self::content);
}

void GetMessagesRequest::Describe(Fields<GetMessagesRequest>& fields) {
  fields("context", &GetMessagesRequest::context);
}

void GetMessagesResponse::Describe(Fields<GetMessagesResponse>& fields) {
  fields("messages", &GetMessagesResponse::messages);
}

void SendMessageFeedbackRequest::Describe(Fields<SendMessageFeedbackRequest>& fields) {
  // The same key as in InAppMessage, so the feedback can name the delivery it is about.
  fields("deliveryId", &SendMessageFeedbackRequest::delivery_id)("action", &SendMessageFeedbackRequest::action);
}

void RegisterPushNotificationsRequest::Describe(Fields<RegisterPushNotificationsRequest>& fields) {
  fields("service", &RegisterPushNotificationsRequest::service)("token", &RegisterPushNotificationsRequest::token);
}

}  // namespace OrvikGames::Tamsic

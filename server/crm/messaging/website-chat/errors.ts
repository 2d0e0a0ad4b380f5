import '#server/crm/messaging/website-chat/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const chatClosed = refusal(409, 'CRM_CHAT_CLOSED', 'The chat is closed at the moment.')
export const tooManyChats = refusal(429, 'CRM_CHATS_FULL', 'Too many chats were begun here. Please try again later.')
export const tooManyMessages = refusal(429, 'CRM_CHAT_FAST', 'Please wait a moment before you write again.')
export const filesGone = refusal(409, 'CRM_CHAT_FILES', 'A file has not arrived. Please attach it again.')

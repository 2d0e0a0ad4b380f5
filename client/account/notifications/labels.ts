import { isNativeShell } from '#client/core/session/isNativeShell.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaMonitor } from '#client/ui/icons/RiridaMonitor.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { RiridaPlainInbox } from '#client/ui/icons/RiridaPlainInbox.ts'
import type { NotificationChannel, NotificationEvent } from '#common/notifications/settings.ts'

/** In a browser, notifications come by way of the web. */
export const channelLabels = () =>
  ({
    inApp: 'In app',
    email: 'Email',
    sms: 'SMS',
    push: isNativeShell() ? 'Device notifications' : 'Web push',
  }) as const satisfies Record<NotificationChannel, string>

export const channelIcons = { inApp: RiridaPlainInbox, email: RiridaMail, sms: RiridaPlainChat, push: RiridaMonitor }

export const eventLabels = {
  assignments: 'Task assignments',
  comments: 'Comments',
  mentions: '@Mentions',
  chat: 'Chat messages',
  calls: 'Incoming calls',
  meetings: 'Meetings and calendar',
  reminders: 'Reminders',
  approvals: 'Approvals',
  security: 'Account security',
  reports: 'Reports and digests',
  support: 'Support',
} as const satisfies Record<NotificationEvent, string>

/** Beside a conversation, where no word says what the ways belong to. */
export const exceptionLabels = {
  inApp: 'In app',
  push: 'Device push',
  email: 'Email',
  sms: 'SMS',
} as const satisfies Record<NotificationChannel, string>

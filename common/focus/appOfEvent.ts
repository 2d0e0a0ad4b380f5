import type { FocusAppId } from '#common/focus/focusRules.ts'
import type { NotificationEvent } from '#common/notifications/settings.ts'

const apps: Partial<Record<NotificationEvent, FocusAppId>> = { chat: 'chat', support: 'support' }

/** The app that a notification comes from. What no other one tells is about work, which people find at home. */
export const appOfEvent = (event: NotificationEvent): FocusAppId => apps[event] ?? 'home'

/** The apps that tell people something. */
export const tellingApps: readonly FocusAppId[] = ['home', ...Object.values(apps)]

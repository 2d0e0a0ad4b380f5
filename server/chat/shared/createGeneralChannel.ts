import type { Writes } from '#server/core/feature.ts'

/** Every workspace begins with a channel for everybody. `inside` writes as the system there. */
export const createGeneralChannel = (inside: Writes, workspace: string) =>
  inside.create('ChatChannel', {
    id: `${workspace}-general`,
    type: 'GROUP',
    channel_kind: 'GENERAL',
    name: 'General',
    default_notification_mode: 'all',
  })

import type { CallScope } from '#common/calls/records.ts'

export interface CallStart {
  scopeType: CallScope
  scopeId: string
  /** Who or what is called, as it shows to all. */
  label: string
  isVideo: boolean
  /** By e-mail. */
  invitees: string[]
}

/** Calls people from anywhere. What it takes loads only then. */
export const startCall = async (start: CallStart) => (await import('#client/calls/call/calls.ts')).start(start)

/** In a channel nobody is rung up: people come and go as they like. */
export const startChannelCall = (channelId: string, label: string) =>
  startCall({ scopeType: 'CHAT_CHANNEL', scopeId: channelId, label, isVideo: false, invitees: [] })

import type { RemoteInput } from '#client/remote/desk/replayInput.ts'

/** given: the viewer may use the page of the host, until one of them ends it or the line is lost. */
export type Control = 'none' | 'asked' | 'given' | 'denied'

/** What the two browsers tell each other directly. Only the host's page decides what the viewer may do. */
export type HostWords = { type: 'state'; isSharing: boolean; control: Control }
export type ViewerWords = { type: 'ask' } | { type: 'return' } | RemoteInput

import type { SharedKind } from '#common/sharing/functions.ts'

/** Whoever is added to one of these comes beside all who open it now. */
export const staysOpen = (kind: SharedKind) => kind === 'Space' || kind === 'Canvas' || kind.startsWith('Doc')

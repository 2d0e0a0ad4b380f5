import { change, read } from '#common/core/functions.ts'
import type { SelectedContacts, ServiceContacts } from '#common/usage/serviceContacts.ts'

/** How much of its parts of text messages a workspace has used this month. */
export interface SmsUsage {
  used: number
  /** Nothing if it may send as many as it likes. */
  limit: number | null
  remaining: number | null
  acceptedSegments: number
  /** Of messages that no provider has taken yet. */
  reservedSegments: number
  acceptedMessages: number
  resetsAt: string
}

export interface WorkspaceCounts {
  automations: number
  forms: number
  clips: number
}

/** What a workspace keeps of what is counted for it. */
export const getWorkspaceCounts = read<(input: object) => WorkspaceCounts>({ isDirect: true })

/** Nothing if this server sends no text messages. */
export const getSmsUsage = read<(input: object) => SmsUsage | null>({ isDirect: true })

export const getServiceContacts = read<(input: object) => ServiceContacts>({ isDirect: true })

export const saveServiceContacts = change<(input: { selected: SelectedContacts; revision: string }) => ServiceContacts>(
  { isDirect: true },
)

import type { RecordOf } from '#common/core/records.ts'
import type { SmsCredentials, SmsProviderId } from '#common/usage/smsPanels.ts'

type Panel = RecordOf<'SmsPanel'>

/** Through whose account the notices of a workspace go. */
export interface WorkspaceSms {
  /** Its own accounts, the newest first. */
  panels: Pick<
    Panel,
    'id' | 'name' | 'provider' | 'accountName' | 'senderLines' | 'noticeLine' | 'last_error' | 'record_revision'
  >[]
  /** Whether the platform sends them, as long as the workspace has chosen none. */
  hasPlatform: boolean
}

/** Which account sends them from now on, or none of its own. With `credentials` the provider is only asked for the lines of an account. */
export interface WorkspaceSmsChange {
  provider?: SmsProviderId
  credentials?: SmsCredentials
  panel_id?: string
  revision?: string
  senderLine?: string
}

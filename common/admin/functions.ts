import type { SecurityPolicy } from '#common/admin/securityPolicy.ts'
import type { SharingSwitches } from '#common/admin/sharingSwitches.ts'
import type { CalendarChoice } from '#common/calendar/records.ts'
import type { WorkSchedule } from '#common/calendar/workSchedule.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

// What only the owner of a workspace decides. Each takes what has changed: the rest stays as somebody else has left it.

export const saveSharingRules = change<(input: Partial<SharingSwitches>) => RecordOf<'WorkspaceSecurity'>>()

export const saveSecurityPolicy = change<(input: Partial<SecurityPolicy>) => RecordOf<'WorkspaceSecurity'>>()

export const saveWorkSchedule =
  change<(input: WorkSchedule & { default_calendar: CalendarChoice }) => RecordOf<'WorkspaceSchedule'>>()

/** An empty token is forgotten. Of any other, people see only how it ends. */
export const saveWorkspaceConfig =
  change<(input: { external_workspace_id?: string; external_api_token?: string }) => RecordOf<'WorkspaceConfig'>>()

/** What was used can only be counted anew from nothing. */
export const saveAiUsage =
  change<
    (input: {
      monthly_limit?: number
      is_enabled?: boolean
      reset_day?: number
      monthly_used?: 0
    }) => RecordOf<'WorkspaceAIUsage'>
  >()

/** Tries the mail server first, and keeps nothing that does not work. Without a host, the workspace has none any more. */
export const saveEmailIntegration = read<
  (input: {
    workspace_id: string
    sender_name: string
    sender_address: string
    smtp_host: string
    smtp_port: string
    smtp_user: string
    /** Nothing: the one that is stored. */
    smtp_password?: string
  }) => RecordOf<'WorkspaceEmailConfig'>
>({ isDirect: true })

/** Sends a real message to the caller, through the workspace's mail server. */
export const sendTestEmail = read<(input: { workspace_id: string }) => { recipient: string }>({ isDirect: true })

import type { SecurityPolicy } from '#common/admin/securityPolicy.ts'
import type { SharingSwitches } from '#common/admin/sharingSwitches.ts'

// A workspace has one of each of these, or none yet.
declare module '#common/core/records.ts' {
  interface Records {
    /** What the owner has decided about signing in and about sharing. */
    WorkspaceSecurity: Partial<SecurityPolicy> & {
      advanced_permissions?: Partial<SharingSwitches>
      /** When `chat_retention_days` was chosen. Nothing is deleted before a day has passed. */
      chat_retention_since?: string
    }
    /** What another system calls the workspace, and the end of the token that opens that system: the rest nobody reads. */
    WorkspaceConfig: { external_workspace_id?: string; external_api_token?: string }
    /** How much the assistant may do each month, and has done: read it with `readAiUsage`. */
    WorkspaceAIUsage: {
      monthly_limit?: number
      monthly_used?: number
      /** The day from which on that was counted. */
      used_since?: string
      is_enabled?: boolean
      reset_day?: number
    }
    /** The mail server through which the workspace writes to its people. Its password nobody reads. */
    WorkspaceEmailConfig: {
      sender_name: string
      sender_address: string
      smtp_host: string
      smtp_port: string
      smtp_user: string
      /** Whether mails go that way. */
      status: 'connected' | 'disconnected'
      /** Since when it refuses the password. Until somebody enters another one, they come from the platform. */
      refused_at?: string | null
    }
  }
}

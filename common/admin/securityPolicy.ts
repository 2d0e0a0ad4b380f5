/** What a workspace asks of the accounts of its people. Of several workspaces, the strictest counts. */
export interface SecurityPolicy {
  /** "immediate": everybody enters a code when they sign in on a new device. */
  two_factor_policy: 'none' | 'immediate'
  /** "required": whom the workspace's identity provider knows can sign in through it alone. */
  sso_mode: 'none' | 'required'
  /** After so many days people choose a new password. */
  password_rotation_days: number | null
  /** So long after signing in people have to do it again, */
  session_duration_minutes: number | null
  /** and so long after they have last done something. */
  idle_timeout_minutes: number | null
  /** After so many days the messages of its channels are deleted, but for those that are pinned. */
  chat_retention_days: number | null
}

const usual: SecurityPolicy = {
  two_factor_policy: 'none',
  sso_mode: 'none',
  password_rotation_days: null,
  session_duration_minutes: null,
  idle_timeout_minutes: null,
  chat_retention_days: null,
}

export const normalizeSecurityPolicy = (stored: Partial<SecurityPolicy> | null | undefined): SecurityPolicy => ({
  two_factor_policy: stored?.two_factor_policy ?? usual.two_factor_policy,
  sso_mode: stored?.sso_mode ?? usual.sso_mode,
  password_rotation_days: stored?.password_rotation_days ?? null,
  session_duration_minutes: stored?.session_duration_minutes ?? null,
  idle_timeout_minutes: stored?.idle_timeout_minutes ?? null,
  chat_retention_days: stored?.chat_retention_days ?? null,
})

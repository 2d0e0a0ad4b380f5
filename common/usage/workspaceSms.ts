/** Through whose account the text messages of a workspace go. */
export interface WorkspaceSms {
  provider: string
  /** Otherwise they go through the platform's. */
  enabled: boolean
  senderLine: string
  /** 0 until the workspace has connected an account. */
  revision: number
  /** Those at which it can have one, and what each asks for. None if this server sends no text messages. */
  providers: { id: string; name: string; fields: readonly string[] }[]
  verifiedAt: string | null
  senderLines: string[]
}

/** With `credentials` the provider is asked for the sender lines of the account. It sends nothing. */
export interface WorkspaceSmsChange extends Pick<WorkspaceSms, 'revision' | 'provider' | 'enabled' | 'senderLine'> {
  credentials?: Record<string, string>
}

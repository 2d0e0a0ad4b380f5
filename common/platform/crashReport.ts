/** What a browser tells of an error that nobody has caught. Operators of the platform read it. */
export interface CrashReport {
  /** Where it was caught. */
  source: string
  severity: 'fatal'
  errorName: string
  errorMessage: string
  stack: string
  componentStack: string
  page: string
  url: string
  referrer: string
  language: string
  theme: string
  /** Who says to be signed in. */
  user: {
    id: string
    email: string
    role?: string
    status?: string
    must_change_password: boolean
  } | null
  workspaceId: string
  viewport: { width: number; height: number; devicePixelRatio: number }
  screen: { width: number | null; height: number | null; colorDepth: number | null }
  userAgent: string
  /** An instant. */
  occurredAt: string
  extra: unknown
}

/** Reports with the same signature tell of the same error. */
export const signatureOf = (report: Pick<CrashReport, 'errorName' | 'errorMessage' | 'page' | 'source' | 'stack'>) =>
  [
    report.errorName,
    report.errorMessage,
    report.page,
    report.source,
    report.stack.split('\n').slice(0, 3).join('\n'),
  ].join('|')

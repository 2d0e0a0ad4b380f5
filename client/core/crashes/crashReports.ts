import { areErrorsSecret } from '#client/core/crashes/secrecy.ts'
import { withoutSecrets } from '#client/core/crashes/withoutSecrets.ts'
import { apiBase } from '#client/core/http/resolveApiUrl.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'
import { type CrashReport, signatureOf } from '#common/platform/crashReport.ts'

const CRASH_SIGNATURE_LIMIT = 500
/** What a browser still sends when its page closes. */
const KEEPALIVE_LIMIT = 60_000

const sentCrashSignatures = new Set<string>()

/** Whatever was thrown, as an error. */
export function normalizeCrashError(thrown: unknown): Pick<Error, 'name' | 'message' | 'stack'> {
  if (thrown instanceof Error) return thrown
  if (!thrown || typeof thrown !== 'object')
    return { name: 'Error', message: textOf(thrown || 'Unknown frontend error'), stack: '' }
  const { name, message, stack } = thrown as Partial<Error>
  return { name: name || 'Error', message: message || textOf(thrown), stack: stack || '' }
}

/** Nothing says what a thrown thing is made of, not even its message. */
const textOf = (value: unknown) => (typeof value === 'string' ? value : value ? JSON.stringify(jsonClone(value)) : '')

export const truncateText = (value: unknown, limit = 12_000) => textOf(value).slice(0, limit)

/** A copy of what can be written as JSON, else nothing. */
export function jsonClone(value: unknown): unknown {
  try {
    return value ? JSON.parse(JSON.stringify(value)) : null
  } catch {
    return null
  }
}

interface Crash {
  /** Anything that was thrown. */
  error?: unknown
  componentStack?: string | null
  source?: string
  user?: { id: string; email: string; role?: string; status?: string; must_change_password?: boolean } | null
  location?: Pick<Location, 'pathname' | 'search'>
  extra?: unknown
}

/** Errors may name the address of the page: those in its own scripts do. */
function hideAddress(text: string) {
  const { href, pathname, search } = window.location
  const forms = [href, href.replace(/#.*/, ''), pathname + search, pathname]
  return forms.reduce((shown, form) => shown.replaceAll(form, withoutSecrets(form)), text)
}

/** What there is to know about an error, without the secrets of links that the person has followed. */
export function buildCrashReport(crash: Crash): CrashReport {
  const { source = 'frontend', user, location = window.location } = crash
  const isSecret = areErrorsSecret()
  const error = normalizeCrashError(crash.error)
  const { name } = error
  const { message, stack } = isSecret ? { message: 'This error may quote something secret', stack: '' } : error
  const say = (text: unknown, limit: number) => truncateText(hideAddress(textOf(text)), limit)
  const { documentElement, referrer } = document
  return {
    source,
    severity: 'fatal',
    errorName: truncateText(name || 'Error', 160),
    errorMessage: say(message || 'Unknown frontend error', 2000),
    stack: say(stack, 16_000),
    componentStack: say(crash.componentStack, 16_000),
    page: withoutSecrets(location.pathname + location.search),
    url: withoutSecrets(window.location.href),
    referrer: withoutSecrets(referrer),
    language: deviceStorage.get('language') || documentElement.lang || navigator.language || 'en',
    theme: documentElement.dataset.resolvedTheme ?? '',
    user: user
      ? {
          id: user.id,
          email: user.email,
          role: user.role,
          status: user.status,
          must_change_password: !!user.must_change_password,
        }
      : null,
    workspaceId: getActiveWorkspaceId(),
    viewport: {
      width: window.innerWidth,
      height: window.innerHeight,
      devicePixelRatio: window.devicePixelRatio || 1,
    },
    screen: {
      width: window.screen?.width ?? null,
      height: window.screen?.height ?? null,
      colorDepth: window.screen?.colorDepth ?? null,
    },
    userAgent: navigator.userAgent,
    occurredAt: new Date().toISOString(),
    extra: isSecret ? null : JSON.parse(hideAddress(JSON.stringify(jsonClone(crash.extra)))),
  }
}

/** Tells the server of an error, once for as long as the page is open. Answers null if it knows already. */
export async function reportCrash(report: CrashReport): Promise<unknown> {
  if (!report.errorMessage && !report.stack) return null
  const signature = signatureOf(report)
  if (sentCrashSignatures.has(signature)) return null
  // Before it is sent: an error that comes in a loop is not tried in a loop.
  setWithLimit(sentCrashSignatures, signature, undefined, CRASH_SIGNATURE_LIMIT)

  // Not by way of the application's own client, which may be what has failed.
  const body = JSON.stringify(report)
  const response = await fetch(`${apiBase.replace(/\/$/, '')}/bug-reports`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    credentials: 'include',
    keepalive: body.length < KEEPALIVE_LIMIT,
    body,
  })
  if (!response.ok) throw new Error(`Crash report failed with ${response.status}`)
  return response.json().catch(() => null)
}

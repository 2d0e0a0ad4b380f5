import { createHash } from 'node:crypto'
import { z } from 'zod'
import { signatureOf } from '#common/platform/crashReport.ts'
import { findSession } from '#server/core/accounts/sessions.ts'
import type { Changing } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'

// What is too long is cut and not refused: the start of a report is better than none.
const text = (most: number) =>
  z
    .string()
    .transform(text => text.slice(0, most))
    .default('')
const size = z.number().nullable().default(null)

/** What a browser says of a crash. */
export const reportFields = {
  source: text(100),
  errorName: text(160),
  errorMessage: text(2000),
  stack: text(16_000),
  componentStack: text(16_000),
  page: text(2000),
  url: text(2000),
  referrer: text(2000),
  language: text(20),
  theme: text(20),
  workspaceId: text(100),
  viewport: z.object({ width: z.number(), height: z.number(), devicePixelRatio: z.number() }),
  screen: z.object({ width: size, height: size, colorDepth: size }),
  userAgent: text(500),
  occurredAt: z.iso.datetime(),
  extra: z
    .unknown()
    .transform(extra => (JSON.stringify(extra).length > 16_000 ? null : extra))
    .default(null),
}

export const namedUser = z.object({ id: text(100), email: text(320), role: text(50), status: text(50) }).nullish()

interface Report extends z.output<z.ZodObject<typeof reportFields>> {
  user?: z.output<typeof namedUser>
}

export async function keepBugReport({ user, ...report }: Report, c: Changing) {
  const session = c.origin.token ? await findSession(c.queries, c.origin.token).catch(() => null) : null
  const { id } = await c.systemIn(PLATFORM).create('BugReport', {
    ...report,
    status: 'open',
    ipAddress: c.origin.address,
    userId: session?.account ?? user?.id ?? '',
    userEmail: session?.email ?? user?.email ?? '',
    userRole: user?.role ?? '',
    userStatus: user?.status ?? '',
    isUserProven: !!session,
    fingerprint: createHash('sha256').update(signatureOf(report)).digest('hex').slice(0, 16),
  })
  return { id }
}

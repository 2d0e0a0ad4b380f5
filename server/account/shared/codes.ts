import { z } from 'zod'
import type { CodeAnswer, CodeChallenge, CodeChannel, CodeSending } from '#common/account/codes.ts'
import type { StoredAccount } from '#server/core/accounts/accounts.ts'
import { countAttempt, countCode } from '#server/core/accounts/attempts.ts'
import {
  type Challenge,
  claimSending,
  type CodePurpose,
  type Destinations,
  findChallenge,
  lifetimeSeconds,
  openChallenge,
  resendAfterSeconds,
  spendCode,
} from '#server/core/accounts/codes.ts'
import { findOwnDevice } from '#server/core/accounts/devices.ts'
import { wrongCode } from '#server/core/accounts/errors.ts'
import { isPassword } from '#server/core/accounts/passwords.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { hasSms } from '#server/core/outside/sms.ts'
import type { Settings } from '#server/core/settings.ts'

export const codeAnswer = { challenge_token: z.string(), code: z.string().max(100) }

/** Makes the code of a challenge, and sends it. */
export const deliverCode = job<{ challenge: string }>('deliverCode', { sends: 'mail' })

/** Where codes for somebody go: only to what they have shown to be theirs, and to the address that they sign in with. */
export const destinationsOf = ({ email, verified_phone }: Pick<StoredAccount, 'email' | 'verified_phone'>) => ({
  email,
  ...(verified_phone && { sms: verified_phone }),
})

/** a•••@example.com, +90••••••••22 */
export const mask = (channel: CodeChannel, destination: string) =>
  channel === 'email'
    ? destination.replace(/^(.).*(?=@)/, '$1•••')
    : destination.replace(/^(...)(.*)(..)$/, (_, start, middle, end) => `${start}${'•'.repeat(middle.length)}${end}`)

/**
 * Begins to ask somebody for a code. Nothing is sent yet: they choose first where it is to go, of the `destinations` that
 * are theirs.
 */
export async function askForCode(
  { queries }: Pick<Changing, 'queries'>,
  settings: Settings,
  question: { purpose: CodePurpose; account: string; destinations: Destinations },
): Promise<CodeChallenge> {
  const { purpose, account, destinations } = question
  const methods = (['email', 'sms'] as const).flatMap(channel => {
    const to = destinations[channel]
    if (!to) return []
    return { channel, maskedDestination: mask(channel, to), available: channel === 'email' || hasSms(settings) }
  })
  return {
    challengeToken: await openChallenge(queries, purpose, account, destinations),
    channel: (methods.find(({ available }) => available) ?? methods[0])?.channel ?? 'email',
    methods,
    sent: false,
  }
}

/** Which questions a path answers, and whose, if somebody is signed in there: nobody answers for others. */
interface Asked {
  purposes: CodePurpose[]
  account?: string
}

export async function sendCode(
  c: Changing,
  settings: Settings,
  { purposes, account }: Asked,
  { challenge_token, channel }: { challenge_token: string; channel: CodeChannel },
): Promise<CodeSending> {
  const challenge = await findChallenge(c.queries, purposes, challenge_token, account)
  const to = challenge.destinations[channel]
  if (!to || (channel === 'sms' && !hasSms(settings))) throw wrongInput('No code can be sent there.')
  const isNew = challenge.purpose === 'contact'
  await countCode(c.queries, { account: challenge.account, to, address: c.origin.address, isNew })
  await c.start(deliverCode, { challenge: await claimSending(c.queries, challenge_token, challenge, channel) })
  const maskedDestination = mask(channel, to)
  return { sent: true, maskedDestination, resendAfterSeconds, expiresInSeconds: lifetimeSeconds }
}

/**
 * Takes in a code that somebody has entered, and does what it opens, together or not at all. Wrong ones count, so the path
 * is registered as changing nothing.
 */
export async function takeCode<Result>(
  c: Changing,
  { purposes, account }: Asked,
  { challenge_token, code }: CodeAnswer,
  open: (c: Changing, challenge: Challenge) => Result | Promise<Result>,
): Promise<Result> {
  const challenge = await findChallenge(c.queries, purposes, challenge_token, account)
  const device = await findOwnDevice(c, challenge.account)
  const isNoGuess = await countAttempt(c.queries, `code of ${challenge.account}`, c.origin.address, { device })
  const { code: hash } = challenge
  if (!hash || !(await isPassword(code, hash))) throw wrongCode()
  const result = await c.change(async c => {
    await spendCode(c.queries, challenge_token, hash)
    return open(c, challenge)
  })
  await isNoGuess()
  return result
}

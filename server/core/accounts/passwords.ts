import { randomBytes, type ScryptOptions, scrypt } from 'node:crypto'
import { isSameSecret } from '#server/core/isSameSecret.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'

// A fifth of a second and 32 MB for each guess.
const cost = { N: 2 ** 15, r: 8, p: 3 }
/** Each takes one of the few threads that Node has, also for all files. Whoever signs in again and again waits for themselves. */
const inLine = fewOfEach(3, 1)

const derive = (password: string, salt: Buffer, options: ScryptOptions) =>
  new Promise<Buffer>((resolve, reject) =>
    // The same letter can be typed in several ways.
    scrypt(password.normalize('NFKC'), salt, 32, { ...options, maxmem: 2 ** 27 }, (error, key) =>
      error ? reject(error) : resolve(key),
    ),
  )

/**
 * The only form in which a password is stored. It begins with its costs, so that they can rise one day. `person`: by whose doing, as
 * `personOf` says. Theirs come one after the other.
 */
export async function hashPassword(password: string, person: string) {
  const salt = randomBytes(16)
  const key = await inLine(person, () => derive(password, salt, cost))
  return ['scrypt', cost.N, cost.r, cost.p, salt.toString('base64'), key.toString('base64')].join('$')
}

/** The hash of an account that nobody can sign in to with a password. */
export const noPassword = 'scrypt$32768$8$3$AAAA$AAAA'

/** In a query of accounts: a workspace wants people to choose a new one every so often, and it is time. */
export const isPasswordExpired = `coalesce(password_set <= now() - password_limit and password <> '${noPassword}', false)`

/** Takes as long when there is no such account, or the time would tell who has one. */
export async function isPassword(password: string, hash = noPassword) {
  const [, N, r, p, salt = '', key = ''] = hash.split('$')
  const expected = Buffer.from(key, 'base64')
  const own = { N: Number(N), r: Number(r), p: Number(p) }
  const actual = await inLine(hash, () => derive(password, Buffer.from(salt, 'base64'), own))
  return isSameSecret(actual, expected)
}

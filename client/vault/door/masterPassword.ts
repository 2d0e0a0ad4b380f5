import { readCachedUser } from '#client/core/session/sessionUser.ts'
import { textIn } from '#client/vault/door/copy.ts'

/** Whoever has the database can try out short ones. */
const SHORTEST = 12
/** And before all others those that are made of few pieces. */
const FEWEST_PIECES = 8

/** What people type without thinking, and programs try first. */
const wellKnown = `abcdefghijklmnopqrstuvwxyz zyxwvutsrqponmlkjihgfedcba 01234567890 09876543210 qwertyuiop qwertzuiop azertyuiop
  asdfghjkl zxcvbnm 1q2w3e4r5t6y qazwsxedc !@#$%^&*() password passw0rd p@ssword passwort parola sifre secret master vault welcome letmein
  iloveyou admin login access changeme dragon monkey football baseball princess sunshine superman batman shadow freedom trustno1 summer
  winter spring autumn ririda 1370 1380 1390 1400 1403 1404 1405 198 199 200 201 202
  ابپتثجچحخدذرزژسشصضطظعغفقکگلمنوهی ضصثقفغعهخحجچ شسیبلاتنمکگ ۰۱۲۳۴۵۶۷۸۹۰ رمزعبور گاوصندوق`

/**
 * How many pieces it takes to write a text: one for each letter, and one for each run that stands in `known` or has been there before. So
 * "aaaaaaaaaaaa" has two, and "Password123!" three.
 */
function countPieces(text: string, known: string) {
  const before = `${known}\n`
  const all = `${before}${text}`
  let pieces = 0
  for (let at = before.length; at < all.length; pieces++) {
    let length = 3
    while (at + length <= all.length && all.indexOf(all.slice(at, at + length)) < at) length++
    at += length > 3 ? length - 1 : 1
  }
  return pieces
}

/** What somebody has typed for a new master password, twice. */
export interface TypedTwice {
  password: string
  repeated: string
}

/** What is wrong with either of the two, or nothing. */
export function masterPasswordProblem({ password, repeated }: TypedTwice): Partial<TypedTwice> | undefined {
  const t = textIn()
  if (password.length < SHORTEST) return { password: t('Choose at least 12 characters.') }
  const { email = '', full_name = '' } = readCachedUser() ?? {}
  if (countPieces(password.toLowerCase(), `${wellKnown} ${email} ${full_name}`.toLowerCase()) < FEWEST_PIECES)
    return { password: t('This one is easily guessed. Take four words that do not belong together.') }
  if (password !== repeated) return { repeated: t('The two passwords are not the same.') }
}

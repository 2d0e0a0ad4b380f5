import { textIn } from '#client/vault/door/copy.ts'

/** Whoever has the database can try out short ones. */
const SHORTEST = 12

/** What somebody has typed for a new master password, twice. */
export interface TypedTwice {
  password: string
  repeated: string
}

/** What is wrong with either of the two, or nothing. */
export function masterPasswordProblem({ password, repeated }: TypedTwice): Partial<TypedTwice> | undefined {
  const t = textIn()
  if (password.length < SHORTEST) return { password: t('Choose at least 12 characters.') }
  if (password !== repeated) return { repeated: t('The two passwords are not the same.') }
}

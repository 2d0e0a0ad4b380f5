import { textIn } from '#client/vault/door/copy.ts'

/** Whoever has the database can try out short ones. */
export const SHORTEST_MASTER_PASSWORD = 12

/** What is wrong with a new master password, or nothing. */
export function masterPasswordProblem(password: string, repeated: string) {
  const t = textIn()
  if (password.length < SHORTEST_MASTER_PASSWORD) return t('Choose at least 12 characters.')
  if (password !== repeated) return t('The two passwords are not the same.')
}

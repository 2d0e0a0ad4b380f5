import { readAccount } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'

/** For a job: works in somebody's name, with the rights that they have today. Nothing if they have left the workspace. */
export async function inNameOf(c: Changing, account: string, workspace: string): Promise<Changing | undefined> {
  const { email } = await readAccount(c.queries, account)
  const person = await (await openColleagues(c.queries, workspace)).find(email)
  return person && c.as(person)
}

import { readAccount } from '#server/core/accounts/accounts.ts'
import { outside } from '#server/core/callers.ts'
import { openColleagues } from '#server/core/colleagues.ts'
import type { Changing } from '#server/core/feature.ts'

/** For a job that goes on in somebody's name, such as with a file of theirs, and with the records around their call. */
export async function workFor(system: Changing, { workspace, account }: { workspace: string | null; account: string }) {
  const { email } = await readAccount(system.queries, account)
  const person = workspace ? await (await openColleagues(system.queries, workspace)).find(email) : undefined
  const c = system.as(person ?? outside(account, email))
  return { c, inside: c.systemIn(workspace ?? '', account) }
}

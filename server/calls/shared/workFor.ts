import { readAccount } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { outside } from '#server/core/reach/callers.ts'
import { inNameOf } from '#server/core/reach/inNameOf.ts'

/** For a job that goes on in somebody's name, such as with a file of theirs, and with the records around their call. */
export async function workFor(system: Changing, { workspace, account }: { workspace: string | null; account: string }) {
  const there = workspace ? await inNameOf(system, account, workspace) : undefined
  const c = there ?? system.as(outside(account, (await readAccount(system.queries, account)).email))
  return { c, inside: c.systemIn(workspace ?? '', account) }
}

import { countPeople, countPeopleOfDay } from '#server/core/accounts/attempts.ts'
import type { Changing } from '#server/core/feature.ts'
import { networkOf } from '#server/core/networkOf.ts'

const MOST_MAILS = 100
const MOST_ACCOUNTS = 1000

/** Lets nobody write to a city in the name of Ririda, nor fill it with accounts. A program has no account of its own. */
export async function countNewcomers(
  { queries, caller, origin }: Changing,
  workspace: string,
  { mails = 0, accounts = 0 },
) {
  const person = caller.account ? [`account ${caller.account}`] : []
  const who = [...person, `address ${networkOf(origin.address)}`, `workspace ${workspace}`]
  await countPeople(queries, 'mails', who, MOST_MAILS, mails)
  await countPeople(queries, 'accounts', who, MOST_ACCOUNTS, accounts)
  if (caller.account) await countPeopleOfDay(queries, `account ${caller.account}`, mails)
}

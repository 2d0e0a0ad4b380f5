import { groupBy } from '#common/core/groupBy.ts'
import type { LackingDeals } from '#common/crm/configuration/functions.ts'
import type { offerStageEntry } from '#server/crm/configuration/shared/offerStageEntry.ts'
import { dealsLackMore, dealsLackMuch } from '#server/crm/sales/playbooks/errors.ts'
import { openStage } from '#server/crm/sales/shared/stageEntry.ts'

/** Deals whose stage is removed come into the next one as any other: those that lack something need a reason. */
export const admitMoved: Parameters<typeof offerStageEntry>[0] = async ({ deals, from, to, reason }, c) => {
  const coming = deals.filter(({ archived_at }) => !archived_at)
  if (!coming.length) return
  const { playbook, canExcept, askOf } = await openStage(coming, to.id, c)
  const entries = coming.flatMap(deal => {
    const missing = askOf(deal).filter(({ isMet }) => !isMet)
    return missing.length ? { record_id: deal.id, missing } : []
  })
  if (!playbook || !entries.length) return
  const ofEach = groupBy(
    entries.flatMap(({ missing }) => missing),
    ({ code, name, role }) => [code, name, role].join(' '),
  )
  const lacking: LackingDeals = {
    from,
    canExcept,
    count: entries.length,
    missing: [...ofEach.values()].map(all => {
      const { code, name, role } = all[0]!
      return { code, name, role, count: all.length }
    }),
  }
  if (!canExcept) throw dealsLackMuch(to.name, entries.length).with({ lacking })
  if (!reason) throw dealsLackMore(to.name, entries.length).with({ lacking })
  for (const { record_id } of entries)
    await c.asSystem.create('CrmStageException', {
      record_id,
      stage_id: to.id,
      reason,
      playbook_id: playbook.id,
      version: playbook.version,
    })
}

import { groupBy } from '#common/core/groupBy.ts'
import type { LackingDeals } from '#common/crm/configuration/functions.ts'
import type { offerStageEntry } from '#server/crm/configuration/shared/offerStageEntry.ts'
import { dealsLackMore, dealsLackMuch } from '#server/crm/sales/playbooks/errors.ts'
import { readEntry } from '#server/crm/sales/shared/stageEntry.ts'

/** Deals whose stage is removed come into the next one as any other: those that lack something need a reason. */
export const admitMoved: Parameters<typeof offerStageEntry>[0] = async ({ deals, from, to, reason }, c) => {
  const entries = []
  for (const { archived_at, ...deal } of deals) {
    if (archived_at) continue
    const { playbook, requirements, canExcept } = await readEntry(deal, to.id, c)
    if (!playbook) return
    const missing = requirements.filter(({ isMet }) => !isMet)
    if (missing.length) entries.push({ record_id: deal.id, playbook, missing, canExcept })
  }
  if (!entries.length) return
  const ofEach = groupBy(
    entries.flatMap(({ missing }) => missing),
    ({ code, name, role }) => [code, name, role].join(' '),
  )
  const { canExcept } = entries[0]!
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
  for (const { record_id, playbook } of entries)
    await c.asSystem.create('CrmStageException', {
      record_id,
      stage_id: to.id,
      reason,
      playbook_id: playbook.id,
      version: playbook.version,
    })
}

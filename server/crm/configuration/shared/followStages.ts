import type { Kind, Patch } from '#common/core/records.ts'
import type { Registry } from '#server/core/feature.ts'
import { findNaming } from '#server/crm/configuration/queries.ts'

/** Lets records of these kinds that name a stage of deals, such as a filter, go by the one that has got its deals. */
export const followStages = (f: Pick<Registry<never>, 'follow'>, ...kinds: Kind[]) =>
  f.follow('CrmPipeline', async (changes, c) => {
    for (const { workspaceId, changed } of changes) {
      const known = new Set(changed.former_stages?.from?.map(({ id }) => id))
      for (const { id: from, successor_id: to } of changed.former_stages?.to ?? []) {
        if (!to || known.has(from)) continue
        for (const { kind, id, account } of await findNaming(c.queries, workspaceId, kinds, from))
          await c.systemIn(workspaceId, account ?? undefined).update(kind, id, record => {
            const naming = Object.entries(record).filter(([, value]) => JSON.stringify(value)?.includes(`"${from}"`))
            return JSON.parse(
              JSON.stringify(Object.fromEntries(naming)).replaceAll(`"${from}"`, `"${to}"`),
            ) as Patch<Kind>
          })
      }
    }
  })

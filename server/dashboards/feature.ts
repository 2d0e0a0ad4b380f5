import { z } from 'zod'
import type { SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'
import { pinSourceScope, workspaceOfLayout } from '#common/dashboards/simpleHome.ts'
import { signedIn } from '#server/core/access.ts'
import { announceAccount } from '#server/core/accounts/announceAccount.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import { type Changing, feature } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

const scope = z
  .string()
  .max(300)
  .regex(/^(mode|introduction-v1|(dashboard|app-layout|saved-chart|saved-report)-[\w-]+(:.+)?)$/)
const content = { revision: z.number().int().min(0), value: z.json() }

export default feature({}, f => {
  f.record('SimpleView', {
    home: 'account',
    write: 'SYSTEM',
    fields: { scope, ...content },
    index: ['scope'],
    sample: { scope: 'mode' },
    skipsTrash: true,
  })

  // All of it is stored, or nothing: a page never shows a chart whose new form was refused.
  f.path(
    'PUT /auth/simple-view/:scope',
    {
      input: {
        scope,
        ...content,
        introduction: z.object(content).optional(),
        dashboard: z.object(content).optional(),
        layouts: z
          .array(z.object({ scope, ...content }))
          .max(50)
          .default([]),
        sources: z.array(z.object(content)).max(100).default([]),
      },
      access: signedIn,
      changes: true,
    },
    async ({ scope, revision, value, introduction, dashboard, layouts, sources }, c) => {
      const workspace = workspaceOfLayout(scope)
      if (!workspace && (dashboard || sources.length)) throw wrongInput('Only a layout has a dashboard and sources.')
      const saved = await save(c, { scope, revision, value })
      for (const source of sources)
        await save(c, { ...source, scope: pinSourceScope(workspace!, source.value as unknown as SimpleWidgetItem) })
      const arranged: Content[] = []
      for (const layout of layouts) arranged.push(await save(c, layout))
      if (!workspace) await announceAccount(c.queries, c.caller.account) // it says which view the person has chosen
      return {
        ...saved,
        introduction: introduction && (await save(c, { ...introduction, scope: 'introduction-v1' })),
        dashboard: dashboard && (await save(c, { ...dashboard, scope: `dashboard-${workspace}` })),
        layouts: arranged,
      }
    },
  )
})

type Content = { scope: string; revision: number; value: unknown }

/** Stores what somebody has made of the revision that they have seen. */
async function save(c: Changing, { scope, revision, value }: Content) {
  const own = c.systemIn('', c.caller.account)
  const next = { scope, revision: revision + 1, value }
  const [known] = await own.list('SimpleView', { query: { scope }, limit: 1 })
  if (!known && revision) throw stale()
  // Of two first ones at the same time, the later finds the id taken.
  if (!known) await own.create('SimpleView', { id: fixedId('simple-view', c.caller.account, scope), ...next })
  else
    await own.update('SimpleView', known.id, current => {
      if (current.revision !== revision) throw stale()
      return next
    })
  return next
}

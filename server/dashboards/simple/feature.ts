import { z } from 'zod'
import { isSame } from '#common/core/isSame.ts'
import type { SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'
import { pinSourceScope, workspaceOfLayout } from '#common/dashboards/simpleHome.ts'
import { signedIn } from '#server/core/access.ts'
import { announceAccount } from '#server/core/accounts/announceAccount.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import { type Changing, feature } from '#server/core/feature.ts'
import { anyJson } from '#server/core/inputs.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { readContent, SCOPE } from '#server/dashboards/simple/content.ts'

const scope = z.string().max(300).regex(SCOPE)
const content = { revision: z.number().int().min(0), value: anyJson }

/** That somebody keeps here. Before there are more, the oldest forms of pinned charts and reports go. */
const MOST_RECORDS = 300

export default feature({}, f => {
  f.record('SimpleView', {
    home: 'account',
    write: 'SYSTEM',
    fields: { scope, ...content },
    index: ['scope'],
    sample: { scope: 'mode' },
    projections: { scopes: ['scope'] },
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
        sources: z.array(z.object(content)).max(100).default([]),
      },
      access: signedIn,
      changes: true,
    },
    async ({ scope, revision, value, introduction, sources }, c) => {
      const workspace = workspaceOfLayout(scope)
      if (!workspace && sources.length) throw wrongInput('Only a layout has sources.')
      const saved = await save(c, { scope, revision, value })
      const introduced = introduction && (await save(c, { ...introduction, scope: 'introduction-v1' }))
      const kept = []
      for (const source of sources) {
        const scope = pinSourceScope(workspace!, source.value as unknown as SimpleWidgetItem)
        kept.push(await save(c, { ...source, scope }))
      }
      if (!workspace) await announceAccount(c.queries, c.caller.account) // it says which view the person has chosen
      return { ...saved, introduction: introduced, sources: kept }
    },
  )
})

type Content = { scope: string; revision: number; value: unknown }

/** Stores what somebody has made of the revision that they have seen. */
async function save(c: Changing, { scope, revision, value }: Content) {
  const { workspace } = SCOPE.exec(scope)!.groups!
  if (workspace) await c.everywhere.get('Workspace', workspace)
  const own = c.systemIn('', c.caller.account)
  const next = { scope, revision: revision + 1, value: readContent(scope, value) }
  const [known] = await own.list('SimpleView', { query: { scope }, limit: 1 })
  if (known)
    return own.update('SimpleView', known.id, current => {
      // The same again, from somebody who has not heard that it was stored.
      if (current.revision === next.revision && isSame(current.value, next.value)) return {}
      if (current.revision !== revision) throw stale()
      return next
    })
  if (revision) throw stale()
  const kept = await own.list('SimpleView', { sort: 'updated_date', limit: MOST_RECORDS, projection: 'scopes' })
  if (kept.length === MOST_RECORDS) {
    const oldest = kept.find(({ scope }) => scope.startsWith('saved-'))
    if (!oldest) throw wrongInput('There are too many layouts.')
    await own.remove('SimpleView', oldest.id)
  }
  // Of two first ones at the same time, the later finds the id taken.
  return own.create('SimpleView', { id: fixedId('simple-view', c.caller.account, scope), ...next })
}

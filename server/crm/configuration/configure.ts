import { randomUUID } from 'node:crypto'
import type { InputOf } from '#common/core/functions.ts'
import { freeKey } from '#common/crm/configuration/freeKey.ts'
import type * as functions from '#common/crm/configuration/functions.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { keyInUse, sameStages, tooMany } from '#server/crm/configuration/errors.ts'

type Input<Name extends keyof typeof functions> = InputOf<(typeof functions)[Name]>

const MOST = 200

/** The one that is changed, and the code that it gets: no other one has it. */
async function take<K extends 'CrmPipeline' | 'CrmQueue'>(
  c: Changing,
  kind: K,
  { id, key, name }: Input<'configureQueue'> | Input<'configurePipeline'>,
) {
  await waitForTurn(c.queries, `${kind} of ${c.caller.workspace}`)
  const all = await c.asSystem.list(kind, { limit: MOST })
  const own = all.find(each => each.id === id)
  if (id && !own) throw notFound()
  if (!own && all.length === MOST) throw tooMany(MOST)
  const taken = all.flatMap(other => (other === own ? [] : [other.key]))
  if (key && taken.includes(key)) throw keyInUse(key)
  return { own, key: key || own?.key || freeKey(name, taken, kind === 'CrmQueue' ? 'queue' : 'pipeline') }
}

export async function configurePipeline(asked: Input<'configurePipeline'>, c: Changing) {
  const { name, archived = false, revision } = asked
  if (new Set(asked.stages.map(({ key }) => key)).size < asked.stages.length) throw sameStages()
  const { own, key } = await take(c, 'CrmPipeline', asked)
  const idOf = new Map(own?.stages.map(({ key, id }) => [key, id]))
  const stages = asked.stages.map(stage => ({ ...stage, id: idOf.get(stage.key) ?? randomUUID() }))
  const pipeline = { name, key, archived, stages }
  return own ? c.asSystem.update('CrmPipeline', own.id, pipeline, revision) : c.asSystem.create('CrmPipeline', pipeline)
}

export async function configureQueue(asked: Input<'configureQueue'>, c: Changing) {
  const { name, archived = false, timezone, revision } = asked
  const { own, key } = await take(c, 'CrmQueue', asked)
  const queue = { name, key, archived, timezone }
  return own ? c.asSystem.update('CrmQueue', own.id, queue, revision) : c.asSystem.create('CrmQueue', queue)
}

import { joinTurn, waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'

const turnOf = ({ caller }: Changing) => `workflows of ${caller.workspace}`

/** Until this change is over, nobody brings a record into a stage or queue, or changes one. */
export const takeWorkflows = (c: Changing) => waitForTurn(c.queries, turnOf(c))

/** Until this change is over, the stages and queues that it has seen stay. */
async function keepWorkflows(c: Changing) {
  if (!(await joinTurn(c.queries, turnOf(c)))) await takeWorkflows(c)
}

/** The stage into which a deal comes, with its pipeline, unless that is archived or gone. */
export async function findStage(c: Changing, id: string | null) {
  await keepWorkflows(c)
  const pipelines = await c.asSystem.list('CrmPipeline', { query: { archived: false } })
  const pipeline = pipelines.find(({ stages }) => stages.some(stage => stage.id === id))
  return pipeline && { pipeline, stage: pipeline.stages.find(stage => stage.id === id)! }
}

/** The queue into which a ticket comes, in the same way. */
export async function findQueue(c: Changing, id: string | null) {
  await keepWorkflows(c)
  return (await c.asSystem.list('CrmQueue', { query: { id, archived: false } }))[0]
}

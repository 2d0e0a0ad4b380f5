import type { Model, Models } from '#server/assistant/shared/models.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import { inNameOf } from '#server/core/reach/inNameOf.ts'

/** For a job: begins what somebody has asked for earlier. Who has left that workspace since gets it for themselves. */
export const beginFor = (
  models: Models,
  { change }: Pick<Working, 'change'>,
  account: string,
  workspace: string,
): Promise<Model> => change(async c => models.begin((await inNameOf(c, account, workspace)) ?? c))

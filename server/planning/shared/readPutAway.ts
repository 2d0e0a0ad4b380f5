import type { PutAway } from '#common/spaces/putAway.ts'
import type { Reading } from '#server/core/feature.ts'
import { findArchivedPlaces } from '#server/planning/queries.ts'

/** The archived places of a workspace, also those that the caller does not see around a list of theirs. */
export async function readPutAway(
  { queries, caller }: Pick<Reading, 'queries' | 'caller'>,
  workspace = caller.workspace,
): Promise<PutAway> {
  const places = await findArchivedPlaces(queries, workspace)
  const idsOf = (wanted: string) => places.flatMap(({ id, kind }) => (kind === wanted ? id : []))
  return { list_id: idsOf('List'), folder_id: idsOf('Folder'), space_id: idsOf('Space') }
}

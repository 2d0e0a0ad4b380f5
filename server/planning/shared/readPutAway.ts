import { findPutAway } from '#common/spaces/putAway.ts'
import type { Reading } from '#server/core/feature.ts'

const archived = { query: { is_archived: true }, limit: 10_000 }

/** The archived places of a workspace, also those that the caller does not see around a list of theirs. */
export const readPutAway = async ({ list }: Pick<Reading['asSystem'], 'list'>) =>
  findPutAway(...(await Promise.all([list('List', archived), list('Folder', archived), list('Space', archived)])))

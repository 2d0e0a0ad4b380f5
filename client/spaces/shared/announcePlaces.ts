import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import type { Hierarchy } from '#common/spaces/functions.ts'

/** Shows in every open view what the server has answered about places, without waiting until it tells of them itself. */
export function announcePlaces({ spaces = [], folders = [], lists = [] }: Partial<Hierarchy>) {
  const kinds = { Space: spaces, Folder: folders, List: lists }
  for (const [kind, records] of Object.entries(kinds))
    for (const record of records)
      publishEntityChange(kind as keyof typeof kinds, 'updated', record, 'confirmed', newClientRequestId('places'))
}

import type { RecordOf } from '#common/core/records.ts'

/** Where a first form list can lie, the best place first: colleagues find no form in a private space. */
export const spacesForForms = (spaces: readonly RecordOf<'Space'>[]) =>
  spaces
    .filter(({ is_archived, is_read_only }) => !is_archived && !is_read_only)
    .toSorted((one, other) => Number(!!one.is_private) - Number(!!other.is_private))

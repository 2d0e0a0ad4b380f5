import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { findResponse } from '#server/forms/shared/contextOfResponse.ts'
import { takeResponse } from '#server/forms/workflow/readers.ts'

/** The response that holds by now in place of this one, unless it is deleted. Until this change is stored, nobody else acts on it. */
export async function takeNewest(c: Changing, id: string): Promise<RecordOf<'FormResponse'> | undefined> {
  if (!(await findResponse(c.asSystem, id))) return
  const response = await takeResponse(c, id)
  return response.corrected_by ? takeNewest(c, response.corrected_by) : response
}

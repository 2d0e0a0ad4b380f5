import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** From now on people fill in the form as its draft stands. */
export const publishForm =
  change<(input: { formId: string; targetListId?: string; makePublic: boolean }) => RecordOf<'Form'>>()

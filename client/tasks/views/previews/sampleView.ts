import { sampleRecord } from '#client/ui/preview/sampleRecord.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ViewType } from '#common/tasks/views/savedViews.ts'

/** A saved view that is nowhere stored. */
export const sampleView = (type: ViewType): RecordOf<'View'> => ({
  ...sampleRecord('preview-view'),
  name: '',
  type,
  scope_type: 'WORKSPACE',
  scope_id: '',
  is_private: false,
  is_protected: false,
  config_json: {},
})

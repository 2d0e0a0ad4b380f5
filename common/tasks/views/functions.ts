import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

type View = RecordOf<'View'>

export const createView = change<
  (
    input: Pick<View, 'name' | 'type' | 'scope_type' | 'scope_id' | 'config_json'> & {
      workspace_id: string
      is_private?: boolean
    },
  ) => { view: View }
>()

/** `config_json` is a whole configuration. */
export const updateView = change<
  (input: { view_id: string } & Partial<Pick<View, 'name' | 'is_private' | 'is_protected' | 'config_json'>>) => {
    view: View
  }
>()

export const deleteView = change<(input: { view_id: string }) => { id: string }>()

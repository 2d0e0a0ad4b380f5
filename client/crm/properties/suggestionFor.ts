import type { PropertyValueRow } from '#common/crm/properties/functions.ts'

/** What could stand there, as long as nobody has ever said what does. Cleared means cleared. */
export const suggestionFor = ({ field, value, revision }: PropertyValueRow) =>
  revision || (value !== undefined && value !== null) ? undefined : (field.own!.schema.defaultValue ?? undefined)

import type { RecordOf } from '#common/core/records.ts'
import type { DefinitionKind, SavedDefinition } from '#common/crm/configuration/definitions.ts'
import type { Changing } from '#server/core/feature.ts'

type Save = (input: object, c: Changing) => Promise<{ id: string }>
const offered = new Map<DefinitionKind, Save>()

/** Lets starters make what a feature configures, with all checks of its editor: `offerToStarters('CrmQueue', queues.save)`. */
export const offerToStarters = <K extends DefinitionKind>(
  kind: K,
  save: (input: never, c: Changing) => Promise<RecordOf<K>>,
) => void offered.set(kind, save as unknown as Save)

export const makeDefinition = <K extends DefinitionKind>(kind: K, input: Omit<SavedDefinition<K>, 'id'>, c: Changing) =>
  offered.get(kind)!(input, c)

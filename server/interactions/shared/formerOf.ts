import type { RecordOf } from '#common/core/records.ts'
import { isInForce } from '#common/interactions/terms.ts'

/** Who took part in an interaction, and does no longer: all of them, once it has ended. */
export const formerOf = (interaction: RecordOf<'Interaction'>) => [
  ...(interaction.former_participants ?? []),
  ...(isInForce(interaction) ? [] : interaction.participants),
]

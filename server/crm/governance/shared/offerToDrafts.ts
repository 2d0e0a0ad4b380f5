import { z } from 'zod'
import type { DraftedFamilies, DraftedFamily, GrowthDraftEntry } from '#common/crm/governance/records.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { accept } from '#server/core/inputs.ts'
import type { Shape } from '#server/core/records/rules.ts'

interface Offered<Input> {
  /** What its editor sends. */
  input: Shape<Input>
  /** Saves it, for everybody and at once. */
  save: (input: Input & { publish: true }, c: Changing) => Promise<unknown>
  /** How many customers or records see something of it, if somebody can know. */
  count?: (input: Input, c: Reading) => Promise<number | undefined>
  /** What there is already of this, as it stands: a simulation holds until that has changed. */
  read?: (input: Input, c: Reading) => Promise<unknown>
}

const offered = new Map<string, Offered<object>>()

/**
 * Lets people draft what a feature configures, together with other changes, and look at what comes of it before they publish it:
 *
 *     offerToDrafts('PROPERTY', { input: properties.saving.input, save: properties.save })
 */
export const offerToDrafts = <Family extends DraftedFamily>(family: Family, rules: Offered<DraftedFamilies[Family]>) =>
  void offered.set(family, rules as unknown as Offered<object>)

/** The rules of its sort, with what it says if that is sound. */
export function readEntry({ family, input }: GrowthDraftEntry) {
  const rules = offered.get(family)
  if (!rules) throw wrongInput('There is no such change to draft.')
  return { rules, input: accept(z.object(rules.input), input) as object }
}

import { z } from 'zod'
import { shallow } from '#server/automations/shared/conditionShape.ts'

/** What somebody sends or suggests for a property, before that says what it may hold. */
export const typedValue = shallow.pipe(
  z.unknown().refine(value => JSON.stringify(value ?? null).length < 20_000, 'This is too long.'),
)

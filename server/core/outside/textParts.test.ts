import { expect, test } from 'vitest'
import { countTextParts } from '#server/core/outside/textParts.ts'

test.for([
  ['', 1],
  ['a'.repeat(160), 1],
  ['a'.repeat(161), 2],
  ['a'.repeat(307), 3],
  ['€'.repeat(81), 2], // two places each
  ['س'.repeat(70), 1],
  ['س'.repeat(71), 2],
  [`${'a'.repeat(70)}ı`, 2], // one Turkish letter changes how the whole text is written
] as const)('%s', ([text, parts]) => expect(countTextParts(text)).toBe(parts))

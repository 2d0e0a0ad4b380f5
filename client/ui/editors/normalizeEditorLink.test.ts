import { expect, test } from 'vitest'
import { normalizeEditorLink } from '#client/ui/editors/normalizeEditorLink.ts'

test.each([
  [' https://ririda.example/a b ', 'https://ririda.example/a%20b'],
  ['tel:+49123', 'tel:+49123'],
  ['Chat', `${location.origin}/Chat`],
  ['  ', ''],
  ['javascript:alert(1)', ''],
  ['ftp://ririda.example', ''],
  ['https://', ''],
])('a link that is typed as "%s" leads to "%s"', (typed, target) => expect(normalizeEditorLink(typed)).toBe(target))

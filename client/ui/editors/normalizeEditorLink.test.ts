import { expect, test } from 'vitest'
import { normalizeEditorLink } from '#client/ui/editors/normalizeEditorLink.ts'

test.each([
  [' https://ririda.example/a b ', 'https://ririda.example/a%20b'],
  ['tel:+49123', 'tel:+49123'],
  ['example.com', 'https://example.com/'],
  ['www.example.com:8080/a?b=c@d.e', 'https://www.example.com:8080/a?b=c@d.e'],
  ['ada@example.com?subject=Tent', 'mailto:ada@example.com?subject=Tent'],
  ['Chat', `${location.origin}/Chat`],
  ['/TaskPermalink?task_id=a.b', `${location.origin}/TaskPermalink?task_id=a.b`],
  ['  ', ''],
  ['javascript:alert(1)', ''],
  ['ftp://ririda.example', ''],
  ['https://', ''],
])('a link that is typed as "%s" leads to "%s"', (typed, target) => expect(normalizeEditorLink(typed)).toBe(target))

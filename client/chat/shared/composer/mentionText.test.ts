import { expect, test } from 'vitest'
import { editMentionText, openMentionText } from '#client/chat/shared/composer/mentionText.ts'
import { storeMentions } from '#common/people/mentions.ts'

const sara = (id: string) => `@[Sara](mention:people:${id}@x.org)`
const stored = ({ text, located }: ReturnType<typeof openMentionText>) => storeMentions(text, located)

/** "|" is the caret after the edit. */
test.each([
  ['writing before it', `Hi ${sara('a')}`, 'Hi you,| @[Sara]', `Hi you, ${sara('a')}`],
  ['the first of two', `${sara('a')} ${sara('b')}`, '| @[Sara]', ` ${sara('b')}`],
  ['the second of two', `${sara('a')} ${sara('b')}`, '@[Sara] |', `${sara('a')} `],
  ['changing a name', `${sara('a')}!`, '@[Sar|]!', '@[Sar]!'],
  ['cutting and pasting', `${sara('a')} Hi`, ' Hi @[Sara]|', ` Hi ${sara('a')}`],
])('who is meant stays clear after %s', (_, before, edited, after) => {
  const caret = edited.indexOf('|')
  expect(stored(editMentionText(openMentionText(before), edited.replace('|', ''), caret))).toBe(after)
})

test('a mention that was deleted comes back when that is taken back', () => {
  const deleted = editMentionText(openMentionText(`${sara('a')} Hi`), ' Hi', 0)
  expect(stored(editMentionText(deleted, '@[Sara] Hi', 7))).toBe(`${sara('a')} Hi`)
})

import { expect, test } from 'vitest'
import { replacePart } from '#client/chat/composer/mentionText.ts'
import { showMentions, storeMentions } from '#common/people/mentions.ts'

const sara = (id: string) => `@[Sara](mention:people:${id}@x.org)`

test.each([
  ['writing before it', `Hi ${sara('a')}`, [2, 2, ' you,'], `Hi you, ${sara('a')}`],
  ['deleting the first of two', `${sara('a')} ${sara('b')}`, [0, 7, ''], ` ${sara('b')}`],
  ['deleting the second of two', `${sara('a')} ${sara('b')}`, [8, 15, ''], `${sara('a')} `],
  ['changing a name', `${sara('a')}!`, [0, 7, '@[Sar]'], '@[Sar]!'],
  [
    'formatting what is around it',
    `Hi ${sara('a')} ${sara('b')}`,
    [0, 10, '**Hi @[Sara]**'],
    `**Hi ${sara('a')}** ${sara('b')}`,
  ],
  ['pasting another', `Hi ${sara('a')}`, [0, 0, showMentions(`${sara('b')} `)], `${sara('b')} Hi ${sara('a')}`],
] as const)('who is meant stays clear after %s', (_, before, [start, end, next], after) => {
  const { text, located } = replacePart(showMentions(before), start, end, next)
  expect(storeMentions(text, located)).toBe(after)
})

import { expect, test } from 'vitest'
import { changeReaction, type Reacted, reactionDetailEntries } from '#common/chat/reactions.ts'

test('reactions come and go, each person once, and the others keep their places', () => {
  let message: Reacted = {}
  const react = (email: string, emoji: string, isOn: boolean, at: string) =>
    (message = changeReaction(message, { emoji, email, isOn }, at))
  react('ada', '👍', true, '1')
  react('bea', '🎉', true, '2')
  react('ada', '👍', true, '3')
  react('bea', '👍', true, '4')
  expect(message.reactions).toEqual({ '👍': ['ada', 'bea'], '🎉': ['bea'] })
  expect(reactionDetailEntries(message).map(({ id, reactedAt }) => `${id} ${reactedAt}`)).toEqual([
    '👍 bea 4',
    '🎉 bea 2',
    '👍 ada 1',
  ])
  react('bea', '👍', false, '5')
  react('bea', '🎉', false, '6')
  react('gil', '🎉', false, '7')
  expect(message).toEqual({
    reactions: { '👍': ['ada'] },
    reaction_details: [{ emoji: '👍', email: 'ada', reacted_at: '1' }],
  })
})

import { expect, test } from 'vitest'
import {
  type MentionOptions,
  mentionsInText,
  parseMentions,
  restoreMentionTokens,
  serializeMention,
  specialMentionIds,
  toMentionDisplayText,
} from '#common/people/mentions.ts'

/** Texts as they are, and mentions as [prefix label | type | id]. */
const read = (text: string | null, options?: MentionOptions) =>
  parseMentions(text, options).map(part =>
    part.type === 'text' ? part.value : [`${part.prefix}${part.label}`, part.mentionType, part.mentionId],
  )

const ada = '@[Ada](mention:people:ada@x.org)'
const resolveLegacyMention: MentionOptions['resolveLegacyMention'] = ({ prefix, label }) =>
  prefix === '@' && label === 'Ada' ? { mentionType: 'people', mentionId: 'Ada@x.org' } : null

test.each<[string | null, MentionOptions | undefined, unknown[]]>([
  ['', undefined, ['']],
  [null, undefined, ['']],
  [`Ask ${ada}.`, undefined, ['Ask ', ['@Ada', 'people', 'ada@x.org'], '.']],
  ['@[Ada](mention:people: Ada@X.org)', undefined, [['@Ada', 'people', 'ada@x.org']]],
  [
    `${ada}${ada}`,
    undefined,
    [
      ['@Ada', 'people', 'ada@x.org'],
      ['@Ada', 'people', 'ada@x.org'],
    ],
  ],
  ['@@@@@[Map](mention:whiteboards:7)', undefined, ['@', ['@@@@Map', 'whiteboards', '7']]],
  ['@@[Plan](mention:tasks:a:b:c)', undefined, [['@@Plan', 'tasks', 'a:b:c']]],
  ['@/[فضای کار](mention:locations:s)', undefined, [['@/فضای کار', 'locations', 's']]],
  ['#[general](mention:channels:c) #1', undefined, [['#general', 'channels', 'c'], ' #1']],
  ['@[Ada](mention:people:)', { resolveLegacyMention }, ['@[Ada](mention:people:)']],
  ['@[Ada] and @[Bea]', undefined, ['@[Ada] and @[Bea]']],
  ['@[Ada] and @[Bea]', { resolveLegacyMention }, [['@Ada', 'people', 'ada@x.org'], ' and @[Bea]']],
  ['@Ada@x.org', undefined, ['@Ada@x.org']],
  ['Hi @Ada@x.org!', { includeLegacyEmails: true }, ['Hi ', ['@ada@x.org', 'people', 'ada@x.org'], '!']],
  [
    '@a@x.org @b@x.org',
    { includeLegacyEmails: true, legacyEmails: ['B@x.org'] },
    ['@a@x.org ', ['@b@x.org', 'people', 'b@x.org']],
  ],
])('%j with %j holds %j', (text, options, expected) => {
  expect(read(text, options)).toEqual(expected)
})

test('whatever a name or an id holds, a mention can be read again', () => {
  const written = serializeMention({
    prefix: '@@',
    label: 'Plan [a](b)\nnow',
    mentionType: 'tasks',
    mentionId: 'a b)c:d',
  })
  expect(read(written)).toEqual([['@@Plan [a(b now', 'tasks', 'abc:d']])
  expect(read(serializeMention({ prefix: '@@', label: '])', mentionType: 'tasks', mentionId: '7' }))).toEqual([
    ['@@7', 'tasks', '7'],
  ])
})

const sara = (id: string) => `@[Sara](mention:people:${id}@x.org)`
const plan = '@@[Sara](mention:tasks:7)'

test.each<[string, string, string, string[] | undefined, string]>([
  ['nothing changed', `${sara('a')} or ${sara('b')}`, '@[Sara] or @[Sara]', undefined, `${sara('a')} or ${sara('b')}`],
  ['one of two was deleted', `${sara('a')} or ${sara('b')}`, 'or @[Sara]', [sara('b')], `or ${sara('b')}`],
  [
    'they changed places',
    `${sara('a')} ${sara('b')}`,
    '@[Sara] @[Sara]',
    [sara('b'), sara('a')],
    `${sara('b')} ${sara('a')}`,
  ],
  ['a task has the name of a person', `${sara('a')} ${plan}`, '@@[Sara] @[Sara]', undefined, `${plan} ${sara('a')}`],
  ['the person was deleted, and the task of that name was not', `${sara('a')} ${plan}`, '@@[Sara]', undefined, plan],
  [
    'a name holds what a replacement would read',
    '@[$& $1](mention:people:a@x.org)',
    '>@[$& $1]<',
    undefined,
    '>@[$& $1](mention:people:a@x.org)<',
  ],
  ['a mention was written by hand', 'Hi', 'Hi @[Sara]', undefined, 'Hi @[Sara]'],
])('editing keeps who is meant: %s', (_, stored, edited, remaining, expected) => {
  const { mentions } = toMentionDisplayText(stored)
  expect(restoreMentionTokens(edited, mentions, remaining)).toBe(expected)
  const kept = mentionsInText(mentions, edited, remaining).map(({ raw }) => raw)
  expect(kept.toSorted()).toEqual(
    toMentionDisplayText(expected)
      .mentions.map(({ raw }) => raw)
      .toSorted(),
  )
})

test('a text in an older form is kept in the new one once it is edited', () => {
  const { text, mentions } = toMentionDisplayText('Hi @[Ada]', { resolveLegacyMention })
  expect(text).toBe('Hi @[Ada]')
  expect(restoreMentionTokens(text, mentions)).toBe(`Hi ${ada}`)
})

test('a composer offers only the groups that it asks for and that exist', () => {
  expect([specialMentionIds('assignees'), specialMentionIds(['team', 'everyone']), specialMentionIds(null)]).toEqual([
    ['assignees'],
    ['everyone'],
    [],
  ])
})

// With the square of their length these would take minutes.
test.each(['@[', '#[', '@[a](mention:people:', '@a@x.'])('a text of nothing but %j is read at once', beginning => {
  const text = beginning.repeat(200_000)
  expect(read(text, { includeLegacyEmails: true })).toEqual([text])
})

import { expect, test } from 'vitest'
import { readMailto } from '#client/email/compose/readMailto.ts'

test.for([
  ['mailto:ana@mail.test', 'TO ana@mail.test', '', ''],
  [
    'MAILTO:ana%2Bboats@mail.test,ben@mail.test?cc=cem@mail.test&Subject=Two%20boats+more&body=Hello%0D%0AAna',
    'TO ana+boats@mail.test TO ben@mail.test CC cem@mail.test',
    'Two boats+more',
    'Hello\nAna',
  ],
  ['mailto:?subject=One%0ABcc:%20eve@mail.test&attach=/etc/passwd', '', 'One Bcc: eve@mail.test', ''],
  ['mailto:%', 'TO %', '', ''],
  ['https://mail.test', '', '', ''],
] as const)('%s asks for this', ([link, people, subject, text]) => {
  const { recipients, ...asked } = readMailto(link)
  expect(recipients.map(({ role, address }) => `${role} ${address}`).join(' ')).toBe(people)
  expect(asked).toEqual({ subject, text })
})

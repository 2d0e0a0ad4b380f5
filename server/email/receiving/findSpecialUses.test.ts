import { expect, test } from 'vitest'
import { findSpecialUses } from '#server/email/receiving/findSpecialUses.ts'

/** "Boats/Bin \\Trash ~\\Junk": a folder with its flag, and with what the library takes it for. */
function listed(text: string) {
  const [path = '', ...said] = text.split(' ')
  const parent = path.split('/')
  const name = parent.pop()!
  const guess = said.find(each => each.startsWith('~'))?.slice(1)
  const flags = new Set(said.filter(each => !each.startsWith('~')))
  return { path, name, parent, flags, specialUse: guess ?? [...flags][0]! }
}

test.for([
  ['its flag says so, in whichever letters', 'INBOX, Bin \\TRASH, Trash', 'INBOX: INBOX, Bin: TRASH'],
  ['two have the same flag', 'A \\Trash, B \\Trash ~\\Junk', 'A: TRASH, B: TRASH'],
  [
    'its name does, where no folder has a flag',
    'inbox, Archive, Sent \\Sent',
    'inbox: INBOX, Archive: ARCHIVE, Sent: SENT',
  ],
  ['its name does in another language', 'INBOX/Papierkorb ~\\Trash', 'INBOX/Papierkorb: TRASH'],
  ['nobody can tell which of two', 'Papierkorb ~\\Trash, Trash', ''],
  ['it is about something else', 'Boats/Archive ~\\Archive, Boats/Bin', ''],
] as const)('a folder is known by what the server says: %s', ([, folders, known]) => {
  const uses = findSpecialUses(folders.split(', ').map(listed))
  expect([...uses].map(each => each.join(': ')).toSorted()).toEqual(known ? known.split(', ').toSorted() : [])
})

test('at Google archived mails are among all others, whatever labels somebody has', () => {
  const folders = ['INBOX', '[Gmail]/All \\All', 'Archive ~\\Archive'].map(listed)
  expect([...findSpecialUses(folders, { hasLabels: true })]).toEqual([
    ['INBOX', 'INBOX'],
    ['[Gmail]/All', 'ARCHIVE'],
  ])
})

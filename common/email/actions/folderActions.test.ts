/*
 * Checks that `folderActionDestination` finds a folder only when exactly one usable folder
 * matches, by its special use or by a flag.
 */
import { expect, test } from 'vitest'
import { folderActionDestination } from '#common/email/actions/folderActions.ts'
import type { SpecialUse } from '#common/email/records.ts'

/**
 * `more` is spread last, so a case can override `selectable`.
 */
const folder = (path: string, specialUse: SpecialUse | null, more = {}) => ({
  id: path,
  path,
  specialUse,
  selectable: true,
  ...more,
})

// "Old" is JUNK by its special use, yet its flag matches TRASH in any letters: with "Trash" that
// makes two, hence nowhere.
test.each([
  ['the one folder for it', [folder('INBOX', 'INBOX'), folder('Trash', 'TRASH')], 'Trash'],
  ['nowhere, if there is none', [folder('INBOX', 'INBOX')], undefined],
  ['nowhere, if nobody can tell which', [folder('Trash', 'TRASH'), folder('Bin', 'TRASH')], undefined],
  [
    'nowhere, if one is for two things',
    [folder('Trash', 'TRASH'), folder('Old', 'JUNK', { flags: ['\\trash'] })],
    undefined,
  ],
  ['past one that is gone', [folder('Trash', 'TRASH', { remotePathRetired: true }), folder('Bin', 'TRASH')], 'Bin'],
  ['past one that holds no mails', [folder('Trash', 'TRASH', { selectable: false })], undefined],
])('what people throw away goes to %s', (_, folders, path) => {
  expect(folderActionDestination(folders, 'TRASH')?.path).toBe(path)
})

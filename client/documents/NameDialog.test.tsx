import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { RenameDialog } from '#client/documents/NameDialog.tsx'
import type { DocumentNode } from '#common/documents/documentNode.ts'

test.each([
  ['a file keeps what it ends with', 'DocumentEntry', 'IMG_4031 (2).JPG', 'IMG_4031 (2)'],
  ['a folder writes over all of it', 'DocumentFolder', 'Issue 1.2', 'Issue 1.2'],
])('whoever types another name for %s', async (_, resourceType, name, replaced) => {
  const item = { id: 'item', name, resourceType } as DocumentNode
  render(<RenameDialog item={item} onClose={() => {}} />)
  const field = await screen.findByRole<HTMLInputElement>('textbox', { name: 'Name' })
  await expect.poll(() => document.activeElement).toBe(field)
  expect(field.value.slice(field.selectionStart!, field.selectionEnd!)).toBe(replaced)
})

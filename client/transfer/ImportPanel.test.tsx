import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { ImportPanel } from '#client/transfer/ImportPanel.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import type { RecordOf } from '#common/core/records.ts'

test('whoever imports tasks first says what a day and a number of theirs mean, if that can be two', async () => {
  render(<ImportPanel workspace={{ id: 'workspace' } as RecordOf<'Workspace'>} />, { wrapper: AppDialogsProvider })
  const file = new File(['Task,Due date,Story points\nTent,5/4/2026,12.500'], 'tasks.csv')
  fireEvent.change(screen.getByLabelText('File to import'), { target: { files: [file] } })
  await screen.findByText('Table of tasks')
  const begin = screen.getByRole<HTMLButtonElement>('button', { name: 'Import' })
  for (const [cell, meaning] of Object.entries({ '5/4/2026': '5 Apr 2026', '12.500': '12,500' })) {
    expect(begin.disabled).toBe(true)
    fireEvent.keyDown(screen.getByRole('combobox', { name: `“${cell}” in the file means` }), { key: 'Enter' })
    fireEvent.click(await screen.findByRole('option', { name: meaning }))
  }
  expect(begin.disabled).toBe(false)
})

import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { DocsWelcome } from '#client/documents/docs/DocsWelcome.tsx'
import { getDocTree, type ListedDoc } from '#common/documents/docs/docTree.ts'

test('of a document and its correction, which have one name, people see which one holds', () => {
  const doc = { title: 'Lease', scope_type: 'WORKSPACE', updated_date: '2026-03-12T09:00:00.000Z' }
  const docs = [
    { ...doc, id: 'first', corrected_by: 'second' },
    { ...doc, id: 'second', corrects: 'first' },
  ] as ListedDoc[]
  const nodes = getDocTree({ docs, folders: [], places: new Map() }, 'en')
  const tree = { nodes, isLoading: false, error: null, reload: () => {} }
  render(
    <MemoryRouter>
      <DocsWelcome tree={tree} workspaceName="Studio" mayAdd={false} />
    </MemoryRouter>,
  )
  const [first, second] = screen.getAllByRole('link').map(({ textContent }) => textContent)
  expect(first).toContain('Corrected')
  expect(second).not.toContain('Corrected')
})

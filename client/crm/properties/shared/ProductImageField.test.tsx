import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import ProductImageField from '#client/crm/properties/shared/ProductImageField.tsx'

test('beside the picture of a product, people find the task in which it lies', async () => {
  const task = { id: 'tiles', title: 'Photograph the tiles', list_id: 'studio', attachments: [] }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url!.includes('/entities/Task') ? (url!.endsWith('/tiles') ? task : [task]) : { data: [] },
  }))
  render(<ProductImageField label="Picture" value={{ task_id: task.id }} onChange={() => {}} />, {
    wrapper: MemoryRouter,
  })
  const link = await screen.findByRole('link', { name: 'Manage original Task files' })
  expect(link.getAttribute('href')).toBe('/TaskPermalink?task_id=tiles')
})

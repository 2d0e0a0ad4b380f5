/*
 * Plays through the category filter against a faked HTTP client: open it, pick an option that the
 * property has dropped, apply it, and look at what the parent is handed. The fake answers by URL,
 * so the component, its hooks and the field input run as they do in the app.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import type { CategoryFilter } from '#client/crm/products/categoryFilter.ts'
import { ProductCategoryFilter } from '#client/crm/products/ProductCategoryFilter.tsx'

test('products are found by a category that is offered no longer, while some still have it', async () => {
  // Both `catalogRole` and the use "filter" are needed, or the component leaves the property out.
  // As it is the sole category, no definition has to be chosen first. "Winter" is missing from its
  // options on purpose.
  const season = {
    id: 'season',
    key: 'season',
    current: {
      target: 'PRODUCT',
      type: 'dropdown',
      label: 'Season',
      catalogRole: 'CATEGORY',
      visibility: 'SHARED',
      options: ['Summer'],
      uses: ['filter'],
    },
  }
  // Records come straight in `data`, answers of server functions one `data` deeper. The former
  // options are listed under the field's name, `own_season`, not under the property's key. With no
  // capabilities, nothing for configuring is drawn.
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('/CrmProperty')) return { data: [season] }
    if (url.includes('formerOptions')) return { data: { data: { own_season: ['Winter'] } } }
    if (url.includes('productCategoryFacets')) return { data: { data: { options: [] } } }
    return { data: url.includes('getCrmAccess') ? { data: { capabilities: {} } } : [] }
  })
  const onApply = vi.fn<(filter?: CategoryFilter) => void>()
  render(
    <AuthContext value={{ isLoadingAuth: false } as Auth}>
      <ProductCategoryFilter catalogueFilters={{ archived: false }} onApply={onApply} />
    </AuthContext>,
    { wrapper: MemoryRouter },
  )
  // Has to be awaited: until the property has been read there is no category, and the component
  // draws nothing at all.
  fireEvent.click(await screen.findByText('Filter by category'))
  fireEvent.keyDown(await screen.findByRole('combobox', { name: 'Category' }), { key: 'Enter' })
  fireEvent.click(await screen.findByRole('option', { name: 'Former option: Winter' }))
  fireEvent.click(screen.getByRole('button', { name: 'Apply category filter' }))
  // The parent gets the bare value, without the "Former option:" that the list puts before it.
  expect(onApply).toHaveBeenCalledWith(expect.objectContaining({ value: 'Winter' }))
})

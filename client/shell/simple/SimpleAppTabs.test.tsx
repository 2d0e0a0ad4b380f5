import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { SimpleAppTabs } from '#client/shell/simple/SimpleAppTabs.tsx'
import { LAUNCHER_APPS } from '#client/ui/frame/launcherApps.ts'

test('a tab follows the pointer only for as long as a button is pressed, wherever that was let go', () => {
  Object.assign(Element.prototype, { hasPointerCapture: () => true })
  Object.assign(document, { elementFromPoint: () => null })
  const tabs = LAUNCHER_APPS.slice(0, 2).map((app, at) => ({ app, page: 'Home', isActive: !at }))
  const { container } = render(<SimpleAppTabs tabs={tabs} close={() => undefined} />, { wrapper: MemoryRouter })
  const strip = screen.getByRole('group', { name: 'Open apps' })
  const [link] = screen.getAllByRole('link')
  const pointer = { pointerId: 1, isPrimary: true, pointerType: 'mouse', button: 0 }
  const isDragged = () => !!container.querySelector('.is-dragged')

  fireEvent.pointerDown(link!, { ...pointer, buttons: 1, clientX: 10 })
  fireEvent.pointerMove(strip, { ...pointer, buttons: 1, clientX: 40 })
  expect(isDragged()).toBe(true)
  fireEvent.pointerMove(strip, { ...pointer, buttons: 0, clientX: 60 })
  fireEvent.pointerMove(strip, { ...pointer, buttons: 1, clientX: 90 })
  expect(isDragged()).toBe(false)
})

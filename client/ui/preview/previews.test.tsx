import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, onTestFinished, test } from 'vitest'
import { ChoicePreview } from '#client/ui/preview/ChoicePreview.tsx'
import { CreationBrowserPreview } from '#client/ui/preview/CreationBrowserPreview.tsx'
import { NativePreviewFrame } from '#client/ui/preview/NativePreviewFrame.tsx'

test('the old content leaves before the new one arrives, and the last choice wins', () => {
  const motions: { onfinish?: () => void; cancel: () => void }[] = []
  HTMLElement.prototype.animate = () => {
    const motion = { cancel: () => {} }
    motions.push(motion)
    return motion as unknown as Animation
  }
  onTestFinished(() => void Reflect.deleteProperty(HTMLElement.prototype, 'animate'))
  const preview = (choice: string) => (
    <ChoicePreview previewKey={choice} title={choice}>
      <button type="button">{choice} content</button>
    </ChoicePreview>
  )
  const { rerender } = render(preview('Board'))
  expect(motions).toHaveLength(0)
  rerender(preview('Table'))
  rerender(preview('Map'))
  expect(screen.getByRole('button').textContent).toBe('Board content')
  expect(screen.getByText('Map')).toBeTruthy() // is read out at once
  act(() => motions.at(-1)!.onfinish!())
  expect(screen.getByRole('button').textContent).toBe('Map content')
})

test('people leaf through the pages of something new as in a browser', () => {
  const pages = ['Space', 'Ideas', 'Sprints'].map(label => ({ id: label, label, content: null }))
  const preview = (previewKey: string) => (
    <CreationBrowserPreview previewKey={previewKey} breadcrumb="Studio" pages={pages} />
  )
  const { rerender } = render(preview('marketing'))
  const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
  const shown = () => screen.getByRole('button', { pressed: true }).textContent
  press('Ideas')
  press('Sprints')
  press('Back in preview')
  press('Back in preview')
  expect(shown()).toBe('Space')
  press('Forward in preview')
  press('Space')
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Forward in preview' }).disabled).toBe(true)
  press('Back in preview')
  expect(shown()).toBe('Ideas')
  rerender(preview('design'))
  expect(shown()).toBe('Space')
})

test('a picture of a part of the product has a name, and nothing in it can be reached', () => {
  render(
    <NativePreviewFrame label="Actual view appearance">
      <button type="button">Delete</button>
    </NativePreviewFrame>,
  )
  expect(screen.getByRole('region', { name: 'Actual view appearance' })).toBeTruthy()
  expect(screen.queryByRole('button')).toBeNull()
})

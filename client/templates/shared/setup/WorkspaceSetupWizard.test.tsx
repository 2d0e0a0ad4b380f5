import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import WorkspaceSetupWizard, { type SetupChoices } from '#client/templates/shared/setup/WorkspaceSetupWizard.tsx'

const press = (...names: string[]) => {
  for (const name of names) fireEvent.click(screen.getByRole('button', { name }))
}
const heading = () => screen.getByRole('heading', { level: 3 })

function open(initialChoices?: SetupChoices) {
  const onDone = vi.fn<(choices: SetupChoices) => void>()
  const onBack = vi.fn<(choices: SetupChoices) => void>()
  const { unmount } = render(
    <WorkspaceSetupWizard initialChoices={initialChoices} busy={false} onBack={onBack} onDone={onDone} />,
  )
  return { onDone, onBack, unmount }
}

test('what somebody has answered stays, however far they go back, and their place is read out', () => {
  const first = open()
  press('Add these', 'Skip', 'Add these')
  expect(screen.getAllByRole('definition').map(({ textContent }) => textContent)).toEqual([
    'Start from scratch',
    '3',
    'Skip',
    '2',
  ])
  press('Back', 'Back', 'Back')
  expect(document.activeElement).toBe(heading())
  press('Back')
  const [choices] = first.onBack.mock.lastCall!
  expect(choices).toMatchObject({ skip: false, lists: true, fields: false, tasks: true })

  first.unmount()
  const second = open(choices)
  press('Skip all')
  expect(second.onDone).toHaveBeenLastCalledWith({ ...choices, skip: true })
})

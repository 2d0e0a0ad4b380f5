import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { LazyWorkspaceCreationPreview } from '#client/templates/shared/setup/LazyWorkspaceCreationPreview.ts'
import WorkspaceSetupWizard, { type SetupChoices } from '#client/templates/shared/setup/WorkspaceSetupWizard.tsx'

const press = (...names: string[]) => {
  for (const name of names) fireEvent.click(screen.getByRole('button', { name }))
}

function open(initialChoices?: SetupChoices) {
  const onDone = vi.fn<(choices: SetupChoices) => void>()
  const onBack = vi.fn<(choices: SetupChoices) => void>()
  const { unmount } = render(
    <WorkspaceSetupWizard
      workspace={{ name: 'Harbour' }}
      initialChoices={initialChoices}
      busy={false}
      onBack={onBack}
      onDone={onDone}
    />,
  )
  return { onDone, onBack, unmount }
}

test('what somebody has answered stays, however far they go back, and their place is read out', async () => {
  await LazyWorkspaceCreationPreview.preload()
  const first = open()
  press('Add these', 'Skip', 'Add these')
  expect(screen.getAllByRole('definition').map(({ textContent }) => textContent)).toEqual([
    'Start from scratch',
    '3',
    'Skip',
    '2',
  ])
  expect(
    screen.getByRole('region', { name: 'Harbour, Projects, Project plan, Deliverables, Risks and issues' }),
  ).toBeTruthy()
  press('Back', 'Back', 'Back')
  expect(document.activeElement!.textContent).toBe('Begin with a few lists?')
  press('Back')
  const [choices] = first.onBack.mock.lastCall!
  expect(choices).toMatchObject({ skip: false, lists: true, fields: false, tasks: true })

  first.unmount()
  const second = open(choices)
  press('Skip all')
  expect(second.onDone).toHaveBeenLastCalledWith({ ...choices, skip: true })
})

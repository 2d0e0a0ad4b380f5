import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'

const plants = ['Fern', 'Ficus', 'Rose']

function PlantField({ choose }: { choose: (plant: string) => void }) {
  const { text, select } = useFinding()
  return (
    <FoundSelect
      {...select}
      from={{ isLoading: false, reload: () => {} }}
      label="Plant"
      placeholder="None"
      words={{ search: 'Search plants', none: 'No plant fits.' }}
    >
      {plants
        .filter(plant => plant.includes(text))
        .map(plant => (
          <CommandItem key={plant} value={plant} onSelect={() => choose(plant)}>
            {plant}
          </CommandItem>
        ))}
    </FoundSelect>
  )
}

test('Enter chooses what fits the words, also where that is found only later', () => {
  vi.useFakeTimers()
  const choose = vi.fn<(plant: string) => void>()
  render(<PlantField choose={choose} />)
  fireEvent.click(screen.getByRole('combobox', { name: 'Plant' }))
  const search = screen.getByPlaceholderText('Search plants')
  fireEvent.change(search, { target: { value: 'Rose' } })
  fireEvent.keyDown(search, { key: 'Enter' })
  expect(choose).not.toHaveBeenCalled()
  act(() => {
    vi.advanceTimersByTime(500)
  })
  vi.useRealTimers()
  expect(choose.mock.calls).toEqual([['Rose']])
})

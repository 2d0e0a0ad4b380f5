import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { languageStore } from '#client/core/text/languageStore.ts'
import { AppearancePickerDialog } from '#client/ui/pickers/AppearancePickerDialog.tsx'
import { FolderColorPickerDialog } from '#client/ui/pickers/FolderColorPickerDialog.tsx'
import { IconColorPicker } from '#client/ui/pickers/IconColorPicker.tsx'
import { IconSelect } from '#client/ui/pickers/IconSelect.tsx'

test('in Persian an icon is found by its word, and chosen with the keyboard', async () => {
  languageStore.setLanguage('fa')
  onTestFinished(() => languageStore.setLanguage('en'))
  const onChange = vi.fn<(name: string) => void>()
  render(<IconSelect value="Rocket" onChange={onChange} />)
  const trigger = screen.getByRole('combobox', { name: 'انتخاب آیکن' })
  await screen.findByText('راه‌اندازی')
  fireEvent.click(trigger)
  const search = await screen.findByPlaceholderText('جستجو با نام یا شکل آیکن…')
  expect(document.activeElement).toBe(search)
  expect(screen.getByRole('option', { selected: true }).textContent).toMatch(/^راه‌اندازی/)

  fireEvent.change(search, { target: { value: 'كاميون' } })
  fireEvent.keyDown(search, { key: 'Enter' })
  expect(onChange).toHaveBeenCalledExactlyOnceWith('RiridaTruck')
  expect(screen.queryByRole('option')).toBeNull()
})

test('no icon is a choice too, for a status that shows its progress', async () => {
  const onChange = vi.fn<(name: string) => void>()
  render(<IconSelect value="Circle" onChange={onChange} allowNone noneDescription="Show progress percentage" />)
  const trigger = screen.getByRole('combobox', { name: 'Select icon' })
  expect(trigger.textContent).toBe('No icon')
  fireEvent.click(trigger)
  const search = await screen.findByPlaceholderText('Search by name or shape…')
  fireEvent.change(search, { target: { value: 'progress' } })
  screen.getByRole('option', { name: /^No icon/, selected: true })
  fireEvent.keyDown(search, { key: 'Enter' })
  expect(onChange).toHaveBeenCalledExactlyOnceWith('')
})

test('icon and colour are chosen beside each other, and an icon that is not offered stays in reach', async () => {
  function Picker() {
    const [icon, setIcon] = useState('RiridaWifi')
    const [color, setColor] = useState('#6d4aff')
    return (
      <IconColorPicker
        selectedIcon={icon}
        selectedColor={color}
        onIconChange={setIcon}
        onColorChange={setColor}
        entityLabel="channel"
      />
    )
  }
  render(<Picker />)
  fireEvent.click(screen.getByRole('button', { name: /^Choose channel icon and color/ }))
  const [first] = await screen.findAllByRole('option')
  expect(first).toBe(screen.getByRole('option', { name: 'Use Connected icon', selected: true }))
  expect(screen.getByRole<HTMLInputElement>('radio', { name: 'Use color Deep violet' }).checked).toBe(true)

  const search = screen.getByRole('searchbox', { name: 'Search channel icons' })
  fireEvent.change(search, { target: { value: ' yıldız ' } })
  fireEvent.keyDown(search, { key: 'ArrowDown' })
  expect(document.activeElement).toBe(screen.getByRole('option', { name: 'Use Favorites icon' }))
  fireEvent.click(document.activeElement!)
  screen.getByRole('option', { name: 'Use Favorites icon', selected: true })

  fireEvent.click(screen.getByRole('radio', { name: 'Use color Orange' }))
  expect(screen.getByRole<HTMLInputElement>('radio', { name: 'Use color Orange' }).checked).toBe(true)
  fireEvent.change(search, { target: { value: 'banana' } })
  screen.getByText('No icons found')
})

test('a dialog begins with the present look each time, and waits while it is saved', () => {
  const onSave = vi.fn<(look: object) => void>()
  const props = { onSave, onOpenChange: vi.fn<(open: boolean) => void>(), entityType: 'Folder' }
  const { rerender } = render(<AppearancePickerDialog open {...props} />)
  screen.getByRole('dialog', { name: 'Space color & icon', description: 'Choose the appearance of this space.' })
  fireEvent.click(screen.getByRole('button', { name: 'Save appearance' }))
  expect(onSave).toHaveBeenLastCalledWith({ color: '#6D4AFF', icon: 'WorkspacesOutline' })

  rerender(<AppearancePickerDialog open {...props} entityType="List" icon="Star" saving />)
  for (const name of ['Cancel', 'Saving…'])
    expect(screen.getByRole<HTMLButtonElement>('button', { name }).disabled).toBe(true)
  rerender(<AppearancePickerDialog open {...props} entityType="List" icon="Star" />)
  fireEvent.click(screen.getByRole('button', { name: 'Save appearance' }))
  expect(onSave).toHaveBeenLastCalledWith({ color: '#22C55E', icon: 'Star' })
})

test('a folder takes a suggested colour or any other', () => {
  const onSave = vi.fn<(color: string) => void>()
  render(<FolderColorPickerDialog open value="#F97316" onSave={onSave} onOpenChange={() => {}} />)
  screen.getByRole('button', { name: 'Select color Orange', pressed: true })
  fireEvent.change(screen.getByLabelText('Choose a custom folder color'), { target: { value: '#123456' } })
  expect(screen.queryByRole('button', { pressed: true })).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Save color' }))
  expect(onSave).toHaveBeenLastCalledWith('#123456')
})

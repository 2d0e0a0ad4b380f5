import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import '#client/ui/feedback/AppQuestion.tsx' // so that no test has to wait for it
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import { showLocalizedToast } from '#client/ui/feedback/showLocalizedToast.ts'
import { toast, toastReducer } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { Toaster } from '#client/ui/feedback/Toaster.tsx'
import { type AppDialogs, useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.runAllTimers() // so that the next test begins without notices
  vi.useRealTimers()
})
/** Does it, and lets the screen follow. */
function now<Result>(action: () => Result) {
  let result: Result
  act(() => void (result = action()))
  return result!
}
const wait = (ms: number) => void now(() => vi.advanceTimersByTime(ms))

test('a notice offers what to do about it and then goes, or goes by itself', () => {
  render(<Toaster />)
  const restore = vi.fn<() => void>()
  act(() => {
    toast({ title: 'List deleted', action: <ToastAction onClick={restore}>Undo</ToastAction> })
    toast({ title: 'Link copied', duration: 3000 })
  })
  fireEvent.click(screen.getByRole('button', { name: 'Undo' }))
  expect(restore).toHaveBeenCalledOnce()
  wait(300)
  expect(screen.queryByText('List deleted')).toBeNull()
  screen.getByText('Link copied')
  wait(3500)
  expect(screen.queryByText('Link copied')).toBeNull()
})

test('of many notices the newest stay, and each can be changed or closed by who has shown it', () => {
  render(<Toaster />)
  const titles = () => screen.queryAllByText(/^\d/).map(title => title.textContent)
  const handles = ['1', '2', '3', '4'].map(title => now(() => toast({ title })))
  expect(titles()).toEqual(['4', '3', '2'])
  now(() => handles[1]!.update({ title: '2 again' }))
  now(() => handles[2]!.dismiss())
  wait(300)
  expect(titles()).toEqual(['4', '2 again'])
  expect(toastReducer({ toasts: [{ id: '1' }] }, { type: 'REMOVE_TOAST' })).toEqual({ toasts: [] })
})

test('whoever presses twice reads once how it has ended, and can still take back each of two steps', () => {
  render(<Toaster />)
  const undo = <ToastAction onClick={() => {}}>Undo</ToastAction>
  for (const said of [
    { title: 'Saved' },
    { title: 'Saved' },
    { title: 'Moved', action: undo },
    { title: 'Moved', action: undo },
  ])
    now(() => toast(said))
  expect(screen.getAllByText(/Saved|Moved/).map(({ textContent }) => textContent)).toEqual(['Moved', 'Moved', 'Saved'])
})

test.each([
  ['fa', 'ذخیره', 'ذخیره شد'],
  ['tr', 'Kaydet', 'Saved well'],
  ['en', 'Save', 'Saved well'],
])('texts with their own translations speak %s', (language, title, description) => {
  render(<Toaster />)
  now(() =>
    showLocalizedToast({
      language,
      title: 'Save',
      titleFa: 'ذخیره',
      description: 'Saved well',
      descriptionFa: 'ذخیره شد',
      variant: 'destructive',
    }),
  )
  expect(screen.getByRole('alert').textContent).toBe(title + description)
})

async function openDialogs() {
  let dialogs: AppDialogs
  function Page() {
    dialogs = useAppDialogs()
    return <button>Delete</button>
  }
  render(
    <AppDialogsProvider>
      <Page />
    </AppDialogsProvider>,
  )
  void now(() => dialogs.confirm()) // the first question fetches what draws them
  await act(() => vi.dynamicImportSettled())
  fireEvent.click(screen.getByRole('button', { name: 'Cancel' }))
  wait(50)
  screen.getByRole('button').focus()
  return dialogs!
}

test('a newer question cancels the one that is open, and the focus returns to where it was', async () => {
  const { confirm, prompt } = await openDialogs()
  const first = now(() => prompt())
  const second = now(() => confirm({ title: 'Really?', destructive: true }))
  expect(await first).toBe(false)
  fireEvent.click(screen.getByRole('button', { name: 'Confirm' }))
  expect(await second).toBe(true)
  wait(50)
  expect(document.activeElement?.textContent).toBe('Delete')
})

test('a question answers what was entered, with the check box if there is one, or nothing', async () => {
  const { prompt } = await openDialogs()
  const submit = () => fireEvent.click(screen.getByRole('button', { name: 'Save' }))
  const name = now(() => prompt({ title: 'List name', defaultValue: 'Plan' }))
  fireEvent.change(screen.getByRole('textbox', { name: 'List name' }), { target: { value: ' ' } })
  submit()
  expect(await name).toBe(' ')

  const options = [
    { id: 7, name: 'Harbour' },
    { value: '', name: 'Nowhere' },
  ]
  const checkbox = { label: 'Tell everybody' }
  const place = now(() => prompt({ inputLabel: 'Space', inputType: 'select', options, defaultValue: 7, checkbox }))
  expect(screen.getByRole('combobox', { name: 'Space' }).textContent).toBe('Harbour')
  submit()
  expect(await place).toEqual({ value: '7', checked: false })

  const left = now(() => prompt({ checkbox }))
  fireEvent.click(screen.getByRole('button', { name: 'Cancel' }))
  expect(await left).toBeNull()
})

import { type SubmitEvent, useState } from 'react'

/** What somebody has typed into the field of this name. */
export type ReadField = (name: string) => string

/** Sends a form once, however often somebody presses the button, and keeps what went wrong. */
export function useSubmission(send: (read: ReadField) => Promise<unknown>) {
  const [state, setState] = useState<{ isBusy?: boolean; isDone?: boolean; problem?: unknown }>({})
  async function run(form: FormData) {
    setState({ isBusy: true })
    try {
      await send(name => (form.get(name) as string).trim())
      setState({ isDone: true })
    } catch (problem) {
      setState({ problem })
    }
  }
  const submit = (event: SubmitEvent<HTMLFormElement>) => {
    event.preventDefault()
    if (!state.isBusy) void run(new FormData(event.currentTarget))
  }
  return { ...state, submit }
}

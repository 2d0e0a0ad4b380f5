import { type SubmitEvent, useState } from 'react'
import { useText } from '#client/account/sign-in/copy.ts'
import type { AskedMail } from '#common/account/session.ts'

/** What somebody has typed into the field of this name. */
export type ReadField = (name: string) => string

/**
 * Sends a form once, however often somebody presses the button, and keeps what went wrong. `kept` says so if it has asked for a mail
 * that can not leave.
 */
export function useSubmission(send: (read: ReadField) => Promise<unknown>) {
  const t = useText()
  const [state, setState] = useState<{ isBusy?: boolean; isDone?: boolean; isKept?: boolean; problem?: unknown }>({})
  async function run(form: FormData) {
    setState({ isBusy: true })
    try {
      const answer = (await send(name => (form.get(name) as string).trim())) as Partial<AskedMail> | undefined
      setState({ isDone: true, isKept: answer?.isKept })
    } catch (problem) {
      setState({ problem })
    }
  }
  const submit = (event: SubmitEvent<HTMLFormElement>) => {
    event.preventDefault()
    if (!state.isBusy) void run(new FormData(event.currentTarget))
  }
  const kept =
    state.isKept &&
    t('No email has left: there is no mail server. Whoever runs this server finds the emails in its folder “mails”.')
  return { ...state, kept, submit }
}

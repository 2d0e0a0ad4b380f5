import { type SubmitEvent, useEffect, useState } from 'react'
import { useText } from '#client/account/security/copy.ts'
import { PasswordInput } from '#client/account/shared/password/PasswordInput.tsx'
import { isCancelled } from '#client/account/step-up/repeatAfterStepUp.ts'
import { authService } from '#client/core/session/authService.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'
import type { AccountDeletion, DeletionPreview } from '#common/account/session.ts'

/** Deletes the person's account, and shows how far that is. `closingOnly`: it is being erased, and nothing else opens. */
export default function AccountDeletionSettings({ closingOnly = false }: { closingOnly?: boolean }) {
  const [state, setState] = useState<{ deletion: AccountDeletion | null; preview: DeletionPreview; onlyMine: number }>()
  const [problem, setProblem] = useState<unknown>()
  const [attempt, setAttempt] = useState(0)

  useEffect(() => {
    if (closingOnly) return
    Promise.all([
      authService.accountDeletionStatus(),
      authService.accountDeletionPreview(),
      vaultApi.countOnlyMine(),
    ]).then(([{ deletion }, preview, onlyMine]) => setState({ deletion, preview, onlyMine }), setProblem)
  }, [closingOnly, attempt])

  if (closingOnly || state?.deletion?.state === 'purging') return <Closing />
  if (problem) {
    const retry = () => {
      setProblem(undefined)
      setAttempt(attempt + 1)
    }
    return <ErrorNotice error={problem} onRetry={retry} />
  }
  if (!state) return <ContentSkeleton />
  const follow = ({ deletion }: { deletion: AccountDeletion | null }) => setState({ ...state, deletion })
  return state.deletion ? (
    <Scheduled deletion={state.deletion} hasPassword={state.preview.hasPassword} onChange={follow} />
  ) : (
    <Request preview={state.preview} onlyMine={state.onlyMine} onChange={follow} />
  )
}

/** The server ends the session when it is done, which leads to the page where people sign in. */
function Closing() {
  const t = useText()
  const { checkAppState, logout } = useAuth()
  useEffect(() => {
    const timer = setInterval(() => void checkAppState({ optional: true }).catch(() => {}), 5000)
    return () => clearInterval(timer)
  }, [checkAppState])
  return (
    <div className="grid justify-items-start gap-lg">
      <Notice icon={Spinner}>{t('Your account is being deleted. You will be signed out when it is done.')}</Notice>
      <Button variant="outline" onClick={() => void logout()}>
        {t('Sign out')}
      </Button>
    </div>
  )
}

type Change = { deletion: AccountDeletion | null }

/** One thing at a time, with what the server says against it. */
function useSubmit(work: () => Promise<Change>, onChange: (change: Change) => void) {
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  async function submit(event: SubmitEvent) {
    event.preventDefault()
    if (isBusy) return
    setIsBusy(true)
    setProblem(undefined)
    try {
      onChange(await work())
    } catch (error) {
      if (!isCancelled(error)) setProblem(error)
    } finally {
      setIsBusy(false)
    }
  }
  return { isBusy, problem: problem ? localizeUiError(problem) : undefined, submit }
}

interface OwnPasswordProps {
  /** False for somebody who signs in through their company: they are asked for a code alone. */
  isKnown: boolean
  value: string
  onChange: (password: string) => void
  problem?: string
}

function OwnPassword({ isKnown, value, onChange, problem }: OwnPasswordProps) {
  const t = useText()
  if (!isKnown) return problem && <Notice tone="danger">{problem}</Notice>
  return (
    <FormField label={t('Current password')} error={problem}>
      <PasswordInput autoComplete="current-password" value={value} onChange={event => onChange(event.target.value)} />
    </FormField>
  )
}

interface ScheduledProps {
  deletion: AccountDeletion
  hasPassword: boolean
  onChange: (change: Change) => void
}

function Scheduled({ deletion, hasPassword, onChange }: ScheduledProps) {
  const t = useText()
  const { formatDate } = useDates()
  const [password, setPassword] = useState('')
  const { isBusy, problem, submit } = useSubmit(() => authService.cancelAccountDeletion(password), onChange)
  return (
    <form className="grid gap-lg" onSubmit={event => void submit(event)}>
      <Notice>
        {t('Your account will be deleted on {0}.', formatDate(deletion.until, { dateStyle: 'long' }))}{' '}
        {t('Until then everything works as before, and you can keep it.')}
      </Notice>
      <OwnPassword isKnown={hasPassword} value={password} onChange={setPassword} problem={problem} />
      <div>
        <Button disabled={hasPassword && !password} busy={isBusy}>
          {t('Keep my account')}
        </Button>
      </div>
    </form>
  )
}

interface RequestProps {
  preview: DeletionPreview
  /** Company items of the vault that nobody else can open. */
  onlyMine: number
  onChange: (change: Change) => void
}

function Request({ preview, onlyMine, onChange }: RequestProps) {
  const t = useText()
  const email = useAuth().user!.email
  const [password, setPassword] = useState('')
  const [confirmation, setConfirmation] = useState('')
  const isConfirmed = confirmation.trim().toLowerCase() === email
  const { isBusy, problem, submit } = useSubmit(
    () => authService.requestAccountDeletion({ confirmation, password }),
    onChange,
  )
  const { owned, deleted, left, hasPassword } = preview
  if (owned.length)
    return (
      <Notice>
        {t('Others work in a workspace that only you own. Hand it over before you delete your account:')}{' '}
        <Names names={owned} />
      </Notice>
    )
  return (
    <form className="grid gap-lg" onSubmit={event => void submit(event)}>
      <div className="grid gap-sm">
        <p>{t('You have fourteen days to change your mind. Then this is deleted for good:')}</p>
        <ul className="list-disc ps-xl">
          <li>{t('your profile, your settings and all that only you can see')}</li>
          {deleted.length > 0 && (
            <li>
              {t('workspaces where nobody else is:')} <Names names={deleted} />
            </li>
          )}
          {onlyMine > 0 && (
            <li>
              {t('company items of the vault that only you can open: {0}. Share them with somebody first', onlyMine)}
            </li>
          )}
        </ul>
        {left.length > 0 && (
          <p>
            {t('What you wrote for others stays with them, without your name:')} <Names names={left} />
          </p>
        )}
      </div>
      <FormField label={t('Type {0} to confirm', email)}>
        <Input
          type="email"
          autoComplete="off"
          value={confirmation}
          onChange={event => setConfirmation(event.target.value)}
        />
      </FormField>
      <OwnPassword isKnown={hasPassword} value={password} onChange={setPassword} problem={problem} />
      <div>
        <Button variant="destructive" disabled={!isConfirmed || (hasPassword && !password)} busy={isBusy}>
          {t('Delete account')}
        </Button>
      </div>
    </form>
  )
}

const Names = ({ names }: { names: string[] }) =>
  names.map((name, index) => (
    <span key={index}>
      {index > 0 && ' · '}
      <bdi className="font-medium">{name}</bdi>
    </span>
  ))

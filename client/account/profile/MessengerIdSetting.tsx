import { useEffect, useEffectEvent, useState } from 'react'
import { useText } from '#client/account/profile/copy.ts'
import { messengerProfile } from '#client/account/profile/data.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { RiridaAt } from '#client/ui/icons/RiridaAt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'

/** The name by which people find the person from other workspaces. Give it the account's id as its `key`. */
export function MessengerIdSetting() {
  const t = useText()
  const [saved, setSaved] = useState('')
  const [typed, setTyped] = useState('')
  const [isBusy, setIsBusy] = useState(true)
  const [problem, setProblem] = useState<unknown>()
  const [attempt, setAttempt] = useState(0)

  const show = useEffectEvent((handle: string) => {
    setSaved(handle)
    if (typed === saved) setTyped(handle) // else the person is writing already
    setProblem(undefined)
  })
  useEffect(() => {
    let isLeft = false
    messengerProfile({ __fresh: true })
      .then(
        ({ profile }) => isLeft || show(profile.handle),
        error => isLeft || setProblem(error),
      )
      .finally(() => isLeft || setIsBusy(false))
    return () => void (isLeft = true)
  }, [attempt])

  async function save() {
    setIsBusy(true)
    setProblem(undefined)
    try {
      const { profile } = await messengerProfile({ handle: typed })
      setSaved(profile.handle)
      setTyped(profile.handle)
    } catch (error) {
      setProblem(error)
    } finally {
      setIsBusy(false)
    }
  }

  const isChanged = typed !== saved
  return (
    <SettingsPanel
      icon={RiridaAt}
      title={t('Messenger @ID')}
      description={t('People can find you by this @ID or your exact email, even without a shared workspace.')}
    >
      <form
        className="flex flex-wrap items-center gap-sm"
        onSubmit={event => {
          event.preventDefault()
          if (isChanged && !isBusy) void save()
        }}
      >
        <Input
          aria-label={t('@ID')}
          aria-invalid={!!problem || undefined}
          dir="ltr"
          autoComplete="off"
          autoCapitalize="none"
          spellCheck={false}
          className="min-w-0 flex-1"
          value={typed}
          disabled={isBusy || !saved}
          onChange={event => setTyped(event.target.value)}
        />
        {saved && isChanged && (
          <Button
            type="button"
            variant="ghost"
            disabled={isBusy}
            onClick={() => {
              setTyped(saved)
              setProblem(undefined)
            }}
          >
            {t('Cancel')}
          </Button>
        )}
        {saved ? (
          <Button variant="secondary" disabled={!isChanged || isBusy}>
            {t('Save @ID')}
          </Button>
        ) : (
          <Button
            type="button"
            variant="secondary"
            disabled={isBusy}
            onClick={() => {
              setIsBusy(true)
              setAttempt(attempt + 1)
            }}
          >
            {isBusy ? t('Loading…') : t('Try again')}
          </Button>
        )}
      </form>
      {!!problem && (
        <p role="alert" className="rd-hint rd-hint--error">
          {localizeUiError(problem)}
        </p>
      )}
    </SettingsPanel>
  )
}

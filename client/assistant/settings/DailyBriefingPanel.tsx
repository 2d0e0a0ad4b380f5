import { type SubmitEvent, useState } from 'react'
import { BriefingView } from '#client/assistant/settings/BriefingView.tsx'
import { useText } from '#client/assistant/settings/copy.ts'
import { dailyBriefing } from '#client/assistant/settings/data.ts'
import { useAssistantSettings } from '#client/assistant/settings/useAssistantSettings.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { localizeUiError, requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import type { DailyBriefing } from '#common/assistant/settings/briefing.ts'

/** When the assistant reports to the person, and what it would say now. `onLeave`: they follow a link to another page. */
export function DailyBriefingPanel({ onLeave }: { onLeave: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { preferences, settings, edit, save, ...form } = useAssistantSettings()
  const { dailyBriefing: isDaily, briefingTime, timeZone } = settings
  const [briefing, setBriefing] = useState<DailyBriefing>()
  const [isPreparing, setIsPreparing] = useState(false)
  const [failure, setFailure] = useState<unknown>()
  const isBusy = form.isBusy || isPreparing

  function submit(event: SubmitEvent) {
    event.preventDefault()
    setFailure(undefined)
    void save({ dailyBriefing: isDaily, briefingTime, timeZone, language })
  }
  async function prepare() {
    setFailure(undefined)
    setIsPreparing(true)
    try {
      setBriefing(await dailyBriefing({ workspace_id: getActiveWorkspaceId()!, language, __timeoutMs: 120_000 }))
    } catch (error) {
      setFailure(error)
    }
    setIsPreparing(false)
  }

  const { next_briefing_at: next, last_error: lastError } = preferences ?? {}
  return (
    <>
      {form.isLoaded ? (
        <form data-saved={form.isSaved || undefined} onSubmit={submit} className="flex flex-col gap-lg">
          <Checkbox checked={isDaily} onCheckedChange={dailyBriefing => edit({ dailyBriefing })}>
            {t('Deliver a daily briefing to my private Orlek conversation')}
          </Checkbox>
          <div className="grid gap-lg md:grid-cols-2">
            <TimeField
              label={t('Time')}
              aria-label={t('Briefing time')}
              value={briefingTime}
              onChange={briefingTime => edit({ briefingTime })}
            />
            <FormField label={t('Time zone')}>
              <TimeZonePicker value={timeZone} onChange={timeZone => edit({ timeZone })} />
            </FormField>
          </div>
          <div className="flex flex-wrap items-center gap-md">
            <Button busy={form.isBusy} disabled={isPreparing}>
              {t('Save schedule')}
            </Button>
            {form.isSaved && <output>{t('Saved.')}</output>}
          </div>
          {next && <p>{t('Next briefing: {0}', formatDate(next, { dateStyle: 'full', timeStyle: 'short' }))}</p>}
          {lastError && <Notice>{localizeUiError(lastError)}</Notice>}
        </form>
      ) : form.loadError ? (
        <Notice tone="danger" onRetry={form.reload}>
          {t('Could not load briefing settings.')}
        </Notice>
      ) : (
        <WaitingRows className="h-row" />
      )}
      {!!form.problem && (
        <Notice tone="danger">
          {requestErrorText(form.problem, language, t('Could not save briefing schedule.'))}
        </Notice>
      )}
      <Button
        type="button"
        variant="outline"
        className="self-start"
        busy={isPreparing}
        disabled={isBusy}
        onClick={prepare}
      >
        {t('Prepare today’s briefing')}
      </Button>
      {!!failure && (
        <Notice tone="danger">{requestErrorText(failure, language, t('Could not prepare the briefing.'))}</Notice>
      )}
      {briefing && <BriefingView briefing={briefing} onLeave={onLeave} />}
    </>
  )
}

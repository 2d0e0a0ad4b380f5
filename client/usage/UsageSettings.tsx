/*
 * Brings together the assistant's monthly allowance, which can be changed here, and counts of
 * other things the workspace uses, which can only be read. The allowance comes from the first
 * `WorkspaceAIUsage` record; what is typed lies over it until it is saved or undone. Saving the
 * settings and resetting the counter go through the same call with different fields. The second
 * panel makes two readings of its own, so either can arrive or fail without the other.
 */
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaAi } from '#client/ui/icons/RiridaAi.ts'
import { RiridaGauge } from '#client/ui/icons/RiridaGauge.ts'
import { AppPageGrid } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { SectionState } from '#client/ui/settings/SectionState.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { SettingsSaveBar } from '#client/ui/settings/SettingsSaveBar.tsx'
import { useText } from '#client/usage/copy.ts'
import { getSmsUsage, getWorkspaceCounts, saveAiUsage } from '#client/usage/data.ts'
import { SmsUsageCard } from '#client/usage/SmsUsageCard.tsx'
import { UsageCard } from '#client/usage/UsageCard.tsx'
import { readAiUsage } from '#common/admin/aiUsage.ts'
import type { RecordOf } from '#common/core/records.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'

/**
 * The highest monthly limit that can be entered, itself included. The message under the field
 * names it too.
 */
const MOST = 1_000_000_000

/** What the workspace uses, and how much the assistant may do. */
export default function UsageSettings() {
  const t = useText()
  // Once a record is there, neither a new loading nor an error takes the panels off the screen, so
  // typing is not lost to a reading in the background.
  const { records, isLoading, error, reload } = useRecords('WorkspaceAIUsage')
  return (
    <SectionState
      label={t('AI Usage')}
      isLoading={isLoading && !records.length}
      error={records.length ? null : error}
      onRetry={reload}
    >
      <AiUsage stored={records[0]} />
      <WorkspaceUsage />
    </SectionState>
  )
}

function AiUsage({ stored }: { stored: RecordOf<'WorkspaceAIUsage'> | undefined }) {
  const t = useText()
  const { confirm } = useAppDialogs()
  // There may be no record yet, in which case `stored` is undefined and the form works with what
  // `readAiUsage` makes of that. The reset button is left out then.
  const { monthly_limit, monthly_used, is_enabled } = readAiUsage(stored)
  // Holds only the fields that were touched. The others keep following the record, even when it
  // changes while somebody types.
  const [typed, setTyped] = useState<{ limit?: string; is_enabled?: boolean }>({})
  // Names the button that is busy: 'save' for the save bar, 'reset' for the one on the card, and
  // an empty string for neither.
  const [running, setRunning] = useState<'save' | 'reset' | ''>('')
  const [problem, setProblem] = useState<unknown>()
  // The limit is kept as text, so that an empty or half-typed field can stand as it is. The spread
  // comes last to let typed values win.
  const form = { limit: String(monthly_limit), is_enabled, ...typed }
  // `\d` below matches only 0 to 9, so digits of another script have to be turned into these
  // before the test.
  const digits = toLatinDigits(form.limit).trim()
  const limit = Number(digits)
  // The pattern is needed beside the range: "1e3" would pass as 1000 and "5.0" as 5 if only
  // `Number` were asked. An empty field fails the pattern, and "0" fails the range.
  const isValid = /^\d+$/.test(digits) && limit >= 1 && limit <= MOST
  // Compares numbers, not text: with 500 stored, "0500" is no change. "abc" gives NaN, which
  // differs from every limit, so the save bar shows although `save` will send nothing.
  const isChanged = form.is_enabled !== is_enabled || limit !== monthly_limit

  async function save() {
    if (!isValid || running) return
    setRunning('save')
    try {
      await saveAiUsage({ monthly_limit: limit, is_enabled: form.is_enabled })
      // Lets the form follow the record again, and happens only after a success. When saving
      // fails, the typed values stay beside the error for another try.
      setTyped({})
      setProblem(undefined)
    } catch (error) {
      setProblem(error)
    }
    setRunning('')
  }
  async function reset() {
    const isSure = await confirm({
      title: t('Reset this month’s usage?'),
      description: t('Only the usage counter is cleared. Your limit and AI availability stay the same.'),
      confirmLabel: t('Reset'),
      cancelLabel: t('Cancel'),
    })
    if (!isSure || running) return
    setRunning('reset')
    // Sends the counter alone. The limit and the switch are not part of the request, and values
    // typed but not saved stay in the form.
    await attempt(() => saveAiUsage({ monthly_used: 0 }), {
      done: t('AI usage reset'),
      failed: t('Changes were not saved'),
    })
    setRunning('')
  }

  return (
    <SettingsPanel
      icon={RiridaAi}
      title={t('AI Usage')}
      description={t('How much the assistant may do for this workspace each month.')}
    >
      <UsageCard
        label={t('Used this month')}
        value={monthly_used}
        limit={monthly_limit}
        tool={
          !!stored && (
            <Button variant="outline" size="sm" busy={running === 'reset'} onClick={() => void reset()}>
              {t('Reset')}
            </Button>
          )
        }
      />
      <div className="my-lg flex flex-col gap-lg">
        <Switch checked={form.is_enabled} onCheckedChange={is_enabled => setTyped({ ...typed, is_enabled })}>
          {t('The assistant is available')}
        </Switch>
        <FormField
          label={t('Monthly limit')}
          hint={t('Each question, briefing, report and meeting of the assistant counts as one.')}
          error={isValid ? undefined : t('Enter a whole number from 1 to {0}.', MOST)}
        >
          <Input
            inputMode="numeric"
            dir="ltr"
            className="w-[160px]"
            value={form.limit}
            onChange={event => setTyped({ ...typed, limit: event.target.value })}
          />
        </FormField>
      </div>
      {(isChanged || !!problem) && (
        <SettingsSaveBar
          label={t('Save')}
          save={() => void save()}
          undo={() => {
            // Clears the problem as well as the typing, since either one alone keeps the save bar
            // on the screen.
            setTyped({})
            setProblem(undefined)
          }}
          isSaving={running === 'save'}
          failure={problem ? { title: t('Changes were not saved'), text: localizeUiError(problem) } : undefined}
        />
      )}
    </SettingsPanel>
  )
}

const readSms = () => getSmsUsage({})
const readCounts = () => getWorkspaceCounts({})

/** What is counted of those parts of the product that are there. */
function WorkspaceUsage() {
  const t = useText()
  const sms = useAnswer(readSms)
  const { answer: counts } = useAnswer(readCounts)
  // The zeros only let the list below be built before the counts have come. They are not shown as
  // results, because the cards are drawn only once `counts` is there.
  const { automations = 0, forms = 0, clips = 0 } = counts ?? {}
  // Each card carries the name of its page, and those whose page is not registered are filtered
  // out. The name then serves as the key and is not passed to the card.
  const cards = [
    {
      page: 'Automations',
      label: t('Automations'),
      value: automations,
      note:
        automations === 1
          ? t('1 automation rule is active in this workspace.')
          : t('{0} automation rules are active in this workspace.', automations),
    },
    {
      page: 'Forms',
      label: t('Forms'),
      value: forms,
      note:
        forms === 1
          ? t('1 form is published or saved in this workspace.')
          : t('{0} forms are published or saved in this workspace.', forms),
    },
    {
      page: 'Clips',
      label: t('Clips'),
      value: clips,
      note:
        clips === 1
          ? t('1 clip is stored in the shared library.')
          : t('{0} clips are stored in the shared library.', clips),
    },
  ].filter(({ page }) => hasPage(page))
  // An error is enough, so that a failed reading is shown with its refresh button. The first
  // loading, and an answer of null without an error, give no card.
  const hasSms = !!sms.answer || !!sms.error
  // Looks at the pages rather than the counts, so the panel can stand before the counts have
  // arrived.
  if (!hasSms && !cards.length) return null
  return (
    <SettingsPanel icon={RiridaGauge} title={t('Usage of this workspace')}>
      <AppPageGrid>
        {counts && cards.map(({ page, ...card }) => <UsageCard key={page} {...card} />)}
        {hasSms && <SmsUsageCard {...sms} />}
      </AppPageGrid>
    </SettingsPanel>
  )
}

import { useState } from 'react'
import { useText } from '#client/automations/editor/copy.ts'
import { draftOf, newDraft, placeFor } from '#client/automations/editor/ruleDraft.ts'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { suggestAutomationRule } from '#client/automations/trial/data.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

/** The assistant makes a rule of a sentence. The person looks at it, and saves it or not. */
export function AskForRule({ onDone }: { onDone: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const { draft, change } = useRuleEditing()
  const [text, setText] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  async function ask() {
    setIsBusy(true)
    setProblem(undefined)
    try {
      const { run_as_user_email, schedule } = draft
      const { draftRule, questions } = await suggestAutomationRule({ text, language })
      const drafted = draftOf(draftRule, { ...newDraft(false, run_as_user_email), schedule })
      change({ ...drafted, ...placeFor(drafted.trigger.eventType, draft) })
      toast({ title: t('Here is a draft'), description: questions.join(' ') || undefined })
      onDone()
    } catch (error) {
      setProblem(error)
      setIsBusy(false)
    }
  }
  return (
    <div className="rule-ask">
      <Textarea
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- they have just asked for it
        autoFocus
        dir="auto"
        maxLength={2000}
        aria-label={t('What should happen by itself?')}
        placeholder={t('What should happen by itself?')}
        value={text}
        onChange={({ target }) => setText(target.value)}
      />
      <ErrorNotice error={problem} />
      <div className="flex justify-end gap-sm">
        <Button type="button" variant="ghost" size="sm" onClick={onDone}>
          {t('Cancel')}
        </Button>
        <Button
          type="button"
          size="sm"
          variant="secondary"
          busy={isBusy}
          disabled={!text.trim()}
          onClick={() => void ask()}
        >
          {t('Write the draft')}
        </Button>
      </div>
    </div>
  )
}

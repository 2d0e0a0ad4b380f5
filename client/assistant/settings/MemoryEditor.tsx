import { useState } from 'react'
import { useText } from '#client/assistant/settings/copy.ts'
import { entities } from '#client/core/data/entities.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** One thing that the assistant has kept in mind, to be put right or forgotten. */
export function MemoryEditor({ memory }: { memory: RecordOf<'AssistantMemory'> }) {
  const t = useText()
  const { language } = useLanguage()
  const { id, content: stored, category, source_workspace_name: source } = memory
  /** What somebody writes. Before that it follows what is stored. */
  const [written, setWritten] = useState<string>()
  const [busy, setBusy] = useState<'save' | 'forget'>()
  const [problem, setProblem] = useState('')
  const content = written ?? stored

  async function run(what: 'save' | 'forget', work: () => Promise<unknown>, failed: string) {
    setProblem('')
    setBusy(what)
    try {
      await work()
      setWritten(undefined)
    } catch (error) {
      setProblem(requestErrorText(error, language, failed))
    }
    setBusy(undefined)
  }

  return (
    <div className="flex flex-col gap-sm">
      <p className="rd-hint">
        <bdi>{source || t('Account memory')}</bdi> · <bdi>{category}</bdi>
      </p>
      <Textarea
        aria-label={t('Memory content')}
        maxLength={1000}
        value={content}
        onChange={({ target }) => setWritten(target.value)}
      />
      <div className="flex flex-wrap gap-sm">
        <Button
          type="button"
          variant="secondary"
          size="sm"
          busy={busy === 'save'}
          disabled={busy === 'forget' || !content.trim() || content === stored}
          onClick={() =>
            run('save', () => entities.AssistantMemory.update(id, { content }), t('Could not edit memory.'))
          }
        >
          {t('Save memory')}
        </Button>
        <Button
          type="button"
          variant="ghost"
          size="sm"
          busy={busy === 'forget'}
          disabled={busy === 'save'}
          onClick={() => run('forget', () => entities.AssistantMemory.delete(id), t('Could not forget memory.'))}
        >
          {t('Forget')}
        </Button>
      </div>
      {problem && <Notice tone="danger">{problem}</Notice>}
    </div>
  )
}

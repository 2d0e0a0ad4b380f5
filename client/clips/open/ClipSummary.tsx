import { useState } from 'react'
import { useText } from '#client/clips/copy.ts'
import type { Clip } from '#client/clips/library/useLibrary.ts'
import { summarizeClip } from '#client/clips/open/data.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** What a clip says in a few sentences. */
export function ClipSummary({ clip, hasTranscript }: { clip: Clip; hasTranscript: boolean }) {
  const t = useText()
  const { language } = useLanguage()
  const search = { query: { clip_id: clip.id }, limit: 1 }
  const { records } = useRecords('ScreenClipSummary', search, { workspaceId: clip.workspace_id ?? undefined })
  const [isBusy, setIsBusy] = useState(false)
  async function summarize() {
    setIsBusy(true)
    await attempt(() => summarizeClip({ clip_id: clip.id, language }), { failed: t('There is no summary') })
    setIsBusy(false)
  }
  return (
    <section aria-label={t('Orlek summary')}>
      <h3>{t('Orlek summary')}</h3>
      <p dir="auto">{records[0]?.summary ?? t('Ask Orlek for a concise summary from the saved transcript.')}</p>
      <Button variant="outline" size="sm" busy={isBusy} disabled={!hasTranscript} onClick={() => void summarize()}>
        {t('Summarize with Orlek')}
      </Button>
    </section>
  )
}

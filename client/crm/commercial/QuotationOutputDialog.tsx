import { type SyntheticEvent, useRef, useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import { getQuoteOutput } from '#client/crm/commercial/data.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { type Language, languageNames } from '#common/core/text/language.ts'

const languages = (['fa', 'tr', 'en'] as const).map(language => [language, languageNames[language]] as const)

interface OutputProps {
  record_id: string
  version: number
  onClose: () => void
}

/** A version as the customer gets it: to print, to save as a PDF, or to send as a file. */
export default function QuotationOutputDialog({ record_id, version, onClose }: OutputProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const [language, setLanguage] = useState(useLanguage().language)
  return (
    <Dialog open onOpenChange={onClose} historyBack={false}>
      <DialogContent className="quote-output md:w-[860px]">
        <DialogHeader>
          <DialogTitle>{t('Quotation output · version {0}', decimal(String(version)))}</DialogTitle>
          <DialogDescription>
            {t(
              'The saved version for printing or saving as PDF in your browser. Internal notes and evidence are excluded.',
            )}
          </DialogDescription>
        </DialogHeader>
        <ChoiceField
          label={t('Document language')}
          className="my-lg w-[180px]"
          value={language}
          options={languages}
          onChange={setLanguage}
        />
        <OutputPage key={language} record_id={record_id} version={version} language={language} onClose={onClose} />
      </DialogContent>
    </Dialog>
  )
}

function OutputPage({ record_id, version, language, onClose }: OutputProps & { language: Language }) {
  const t = useText()
  const frame = useRef<HTMLIFrameElement>(null)
  const { answer, error, reload } = useAnswer(() => getQuoteOutput({ record_id, version, language }))
  /** Whoever has clicked into it still closes the dialog with Escape. */
  const hearKeys = ({ currentTarget }: SyntheticEvent<HTMLIFrameElement>) =>
    currentTarget.contentDocument?.addEventListener('keydown', ({ key }) => key === 'Escape' && onClose())
  function print() {
    const page = frame.current?.contentWindow
    page?.focus()
    page?.print()
  }
  const download = ({ html, filename }: NonNullable<typeof answer>) =>
    attempt(() => downloadBlob(new Blob([html], { type: 'text/html;charset=utf-8' }), filename), {
      failed: t('The document was not saved'),
    })
  return (
    <>
      <ErrorNotice error={error} onRetry={reload} />
      {answer ? (
        <iframe
          ref={frame}
          title={t('Quotation document preview')}
          srcDoc={answer.html}
          sandbox="allow-same-origin allow-modals"
          className="quote-output-page"
          onLoad={hearKeys}
        />
      ) : (
        !error && <Skeleton className="quote-output-page" />
      )}
      <p className="rd-hint">
        {t('Download the HTML document, or choose Save as PDF in the print dialog to share it.')}
      </p>
      <DialogFooter>
        <Button variant="ghost" onClick={onClose}>
          {t('Close')}
        </Button>
        <Button variant="outline" disabled={!answer} onClick={() => answer && void download(answer)}>
          {t('Download HTML')}
        </Button>
        <Button disabled={!answer} onClick={print}>
          {t('Print / Save PDF')}
        </Button>
      </DialogFooter>
    </>
  )
}

import '#client/crm/commercial/paper/paper.css'
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/commercial/paper/copy.ts'
import { PREVIEW_FORMATS, previewQuoteTemplate, quotationTemplatePreview } from '#client/crm/commercial/paper/data.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import type { InputOf } from '#common/core/functions.ts'
import { languageNames, languages } from '#common/core/text/language.ts'
import type { ExampleSize } from '#common/crm/commercial/paper/exampleQuotation.ts'
import type { previewQuoteTemplate as preview } from '#common/crm/commercial/paper/functions.ts'
import type { QuoteTemplateContent } from '#common/crm/commercial/paper/records.ts'

/** What a template makes of an example, while somebody edits it. */
export function QuoteTemplatePreview({ template }: { template: QuoteTemplateContent }) {
  const t = useText()
  const { language: own } = useLanguage()
  const [language, setLanguage] = useState(own)
  const [example, setExample] = useState<ExampleSize>('SHORT')
  const [format, setFormat] = useState<(typeof PREVIEW_FORMATS)[number]>('pdf')
  const [isBusy, setIsBusy] = useState(false)
  const asked = useSettled(JSON.stringify({ template, language, example }), 400)
  const read = () => previewQuoteTemplate(JSON.parse(asked) as InputOf<typeof preview>)
  const { answer, error, reload } = useAnswer(read, undefined, asked)
  /** The one before stays in sight until the next is drawn. */
  const [last, setLast] = useState('')
  if (answer && answer.html !== last) setLast(answer.html)

  async function download() {
    setIsBusy(true)
    await attempt(
      async () =>
        downloadBlob(
          await quotationTemplatePreview({ template, language, example, format }),
          `template-preview-${language}.${format}`,
        ),
      { failed: t('The preview was not made') },
    )
    setIsBusy(false)
  }
  return (
    <section className="template-preview" aria-label={t('Preview')}>
      <div className="template-layout">
        <ChoiceField
          label={t('Preview language')}
          value={language}
          onChange={setLanguage}
          options={languages.map(each => [each, languageNames[each]] as const)}
        />
        <ChoiceField
          label={t('Example data')}
          value={example}
          onChange={setExample}
          options={[
            ['SHORT', t('Two items')],
            ['THREE', t('Twelve items')],
            ['LONG', t('Sixty items')],
          ]}
        />
      </div>
      <ErrorNotice error={error} onRetry={reload} />
      {/* A frame of its own for each: in one and the same, "Back" would go through all of them. */}
      <iframe key={last} title={t('Preview')} srcDoc={last} sandbox="" />
      <p className="rd-hint">{t('Preview uses synthetic example data and creates no business document.')}</p>
      <div className="flex items-end gap-sm">
        <ChoiceField
          className="w-[120px]"
          label={t('Preview file format')}
          value={format}
          onChange={setFormat}
          options={PREVIEW_FORMATS.map(each => [each, each.toUpperCase()] as const)}
        />
        <Button type="button" variant="outline" busy={isBusy} onClick={() => void download()}>
          {t('Download preview')}
        </Button>
      </div>
    </section>
  )
}

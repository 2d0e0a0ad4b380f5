import { useEffect, useId, useState } from 'react'
import { translateChatText } from '#client/chat/data.ts'
import { useText } from '#client/chat/lateCopy.ts'
import { messageCopyText } from '#client/chat/message/messageCopyText.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import type { RecordOf } from '#common/core/records.ts'
import { type Language, languageNames, languages } from '#common/core/text/language.ts'

interface TranslationDialogProps {
  message: RecordOf<'ChatMessage'>
  selectedText: string
  onClose: () => void
}

/** What a message says, in another language. */
export default function TranslationDialog({ message, selectedText, onClose }: TranslationDialogProps) {
  const t = useText()
  const id = useId()
  const text = selectedText.trim() || messageCopyText({ body_rich: message.body_rich })
  const isPersian = useLanguage().language === 'fa'
  const [target, setTarget] = useState<Language>(isPersian ? 'en' : 'fa')
  const [attempts, setAttempts] = useState(0)
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{t('Translate')}</DialogTitle>
        </DialogHeader>
        <div className="grid gap-md">
          <p className="line-clamp-4 text-muted" dir={detectTextDirection(text)}>
            {text || t('This message only contains attachments.')}
          </p>
          {text && (
            <>
              <label htmlFor={id} className="sr-only">
                {t('Language')}
              </label>
              <Select value={target} onValueChange={next => setTarget(next as Language)}>
                <SelectTrigger id={id}>
                  <SelectValue />
                </SelectTrigger>
                <SelectContent>
                  {languages.map(language => (
                    <SelectItem key={language} value={language}>
                      {languageNames[language]}
                    </SelectItem>
                  ))}
                </SelectContent>
              </Select>
              <Translation
                key={`${target} ${attempts}`}
                text={text}
                target={target}
                retry={() => setAttempts(attempts + 1)}
              />
            </>
          )}
        </div>
      </DialogContent>
    </Dialog>
  )
}

function Translation({ text, target, retry }: { text: string; target: Language; retry: () => void }) {
  const [answer, setAnswer] = useState<{ translation?: string; error?: unknown }>()
  useEffect(() => {
    translateChatText({ text, targetLanguage: target }).then(setAnswer, (error: unknown) => setAnswer({ error }))
  }, [text, target])
  if (!answer) return <ContentSkeleton compact />
  if (answer.error) return <ErrorNotice error={answer.error} onRetry={retry} />
  return (
    <output className="whitespace-pre-wrap" dir={detectTextDirection(answer.translation)}>
      {answer.translation}
    </output>
  )
}

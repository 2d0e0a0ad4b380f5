import '#client/email/read/reader.css'
import '#client/ui/editors/editors.css'
import './compose.css'
import { type KeyboardEvent, type ReactNode, useMemo, useRef, useState } from 'react'
import { type InlineImageSource, useMailInlineImages } from '#client/email/read/useMailInlineImages.ts'
import { useText } from '#client/email/shared/compose/copy.ts'
import { mailHtmlToText, sanitizeMailHtml, textToMailHtml, toCidHtml } from '#client/email/shared/sanitizeMailHtml.ts'
import { NativeRichTextEditor } from '#client/ui/editors/NativeRichTextEditor.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { MOST_SUBJECT_CHARS, MOST_TEXT_CHARS } from '#common/email/compose/content.ts'

interface EmailComposeFieldsProps {
  subject: string
  text: string
  /** Formatted, if there is such a version. Its pictures are named by the ids of files. */
  html?: string | null
  onSubject: (subject: string) => void
  /** Somebody writes without formats: a formatted version is then not true any more. */
  onText: (text: string) => void
  /** Without it there are no formats. */
  onHtml?: (html: string, text: string) => void
  readOnly?: boolean
  /** The pictures among the words. */
  inline?: InlineImageSource
  /** Put in once, where the caret is. */
  insertion?: { id: string; html: string }
  /** Takes pictures and other files that are pasted or dropped into the message. */
  onFiles?: (files: File[]) => void
  /** The person goes on with the message: all else is said already. */
  startsInMessage?: boolean
  /** Stands before the subject, such as the way back. */
  before?: ReactNode
  /** Stands behind the subject. */
  tools?: ReactNode
  /** Stands between the subject and the message, such as to whom it goes. */
  people?: ReactNode
  /** Stands below the message. */
  children?: ReactNode
}

/** Subject and message of a mail, to write in: in the places where people read them. */
export function EmailComposeFields({
  subject,
  text,
  html,
  onSubject,
  onText,
  onHtml,
  readOnly,
  inline = {},
  insertion,
  onFiles,
  startsInMessage,
  before,
  tools,
  people,
  children,
}: EmailComposeFieldsProps) {
  const t = useText()
  const { images } = useMailInlineImages(inline)
  const [isPlain, setIsPlain] = useState(html === undefined || html === null)
  /** What was put in by the time somebody has chosen to write without formats. */
  const [seen, setSeen] = useState(insertion?.id)
  const isFormatted = !!onHtml && (!isPlain || insertion?.id !== seen)
  const rules = useMemo(
    () => ({
      sanitizer: (html: string) => toCidHtml(html, images),
      renderHtml: (html: string) => sanitizeMailHtml(html, { inlineImages: images, preserveCid: true }),
    }),
    [images],
  )
  const subjectField = useRef<HTMLTextAreaElement>(null)
  const letter = useRef<HTMLDivElement>(null)
  const cameFromPeople = useRef(false)
  const isTab = ({ key, shiftKey }: KeyboardEvent) => key === 'Tab' && !shiftKey

  /** Most people begin with those to whom they write. On their way to the message they pass the subject, if there is none yet. */
  function passSubject(event: KeyboardEvent<HTMLElement>) {
    const last = [...event.currentTarget.querySelectorAll('button, input')].at(-1)
    if (!isTab(event) || event.target !== last || subject.trim()) return
    event.preventDefault()
    subjectField.current!.focus()
    cameFromPeople.current = true
  }
  function goOnToMessage(event: KeyboardEvent) {
    if (!isTab(event) || !cameFromPeople.current) return
    event.preventDefault()
    letter.current!.querySelector<HTMLElement>('[contenteditable="true"], .mail-plain-field')?.focus()
  }
  return (
    <>
      <header className="mail-head">
        {before}
        <textarea
          ref={subjectField}
          onKeyDown={goOnToMessage}
          onBlur={() => {
            cameFromPeople.current = false
          }}
          aria-label={t('Email subject')}
          placeholder={t('Subject')}
          dir="auto"
          rows={1}
          required
          maxLength={MOST_SUBJECT_CHARS}
          readOnly={readOnly}
          value={subject}
          onChange={({ target }) => onSubject(target.value.replaceAll('\n', ' '))}
          className="text-in-place mail-subject-field ltr:text-left rtl:text-right"
        />
        {tools}
      </header>
      <div ref={letter} className="mail-letter mail-writing">
        {people && (
          // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the keys of what lies in it
          <div className="mail-addresses" onKeyDown={passSubject}>
            {people}
          </div>
        )}
        {isFormatted ? (
          <NativeRichTextEditor
            look="page"
            label={t('Email message')}
            placeholder={t('Write your message…')}
            value={html ?? textToMailHtml(text)}
            onChange={html => onHtml(html, mailHtmlToText(html))}
            readOnly={readOnly}
            insertion={insertion}
            onFiles={onFiles}
            startsFocused={startsInMessage}
            {...rules}
          />
        ) : (
          <textarea
            aria-label={t('Email message')}
            placeholder={t('Write your message…')}
            dir="auto"
            rows={6}
            required
            maxLength={MOST_TEXT_CHARS}
            readOnly={readOnly}
            value={text}
            onChange={({ target }) => onText(target.value)}
            className="text-in-place mail-plain-field"
          />
        )}
        {onHtml && (
          <Button
            type="button"
            variant="link"
            className="mail-format"
            aria-pressed={isFormatted}
            disabled={readOnly}
            onClick={() => {
              setIsPlain(isFormatted)
              setSeen(insertion?.id)
            }}
          >
            {isFormatted ? t('Use plain text editor') : t('Format email')}
          </Button>
        )}
        {children}
      </div>
    </>
  )
}

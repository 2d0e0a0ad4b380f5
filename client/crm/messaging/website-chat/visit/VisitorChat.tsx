import { Paperclip, Send, X } from 'lucide'
import {
  type ChangeEvent,
  type FormEvent,
  Fragment,
  type KeyboardEvent,
  type ReactNode,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import type { CallError } from '#client/crm/messaging/website-chat/visit/callServer.ts'
import type { createVisit, Outgoing } from '#client/crm/messaging/website-chat/visit/createVisit.ts'
import { textIn } from '#client/crm/messaging/website-chat/visit/visitWords.ts'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import { drawPlainIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { formatDate } from '#common/core/text/dates.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import { MOST_CHAT_LETTERS } from '#common/crm/messaging/conversations/records.ts'
import type { ChatGateway, VisitorFile, VisitorMessage } from '#common/crm/messaging/website-chat/functions.ts'

const SendIcon = drawPlainIcon('send', Send)
const AttachIcon = drawPlainIcon('attachment', Paperclip)
const RemoveIcon = drawPlainIcon('close', X)

interface VisitorChatProps {
  gateway: ChatGateway
  visit: ReturnType<typeof createVisit>
  language: Language
}

/** What a visitor sees of a conversation: one name for all who answer. */
export function VisitorChat({ gateway, visit, language }: VisitorChatProps) {
  const t = textIn(language)
  const { messages, outgoing, hasMore, isBegun, state } = useSyncExternalStore(visit.subscribe, visit.getSnapshot)
  const dayOf = ({ created_date }: VisitorMessage) => new Date(created_date).toDateString()
  const nameOf = (day: string) => {
    const ago = Math.round((new Date().setHours(0, 0, 0, 0) - Date.parse(day)) / 86_400_000)
    if (ago < 2) return t(ago ? 'Yesterday' : 'Today')
    return formatDate(Date.parse(day), language, { day: 'numeric', month: 'long' })
  }
  const timeOf = (instant: string) => formatDate(instant, language, { timeStyle: 'short' })

  return (
    <main className="visit">
      <header className="visit-head">
        <h1>
          <bdi>{gateway.label}</bdi>
        </h1>
      </header>
      <div className="visit-scroll">
        <div className="visit-stream" role="log" aria-label={gateway.label}>
          {hasMore && (
            <button type="button" className="visit-more" onClick={visit.loadOlder}>
              {t('Older messages')}
            </button>
          )}
          {messages.map((message, at) => (
            <Fragment key={message.id}>
              {(!at || dayOf(messages[at - 1]!) !== dayOf(message)) && (
                <span className="visit-day">{nameOf(dayOf(message))}</span>
              )}
              <Said {...{ message, language }}>
                <time dateTime={message.created_date}>{timeOf(message.created_date)}</time>
              </Said>
            </Fragment>
          ))}
          {outgoing.map(message => (
            <Said key={message.id} message={{ ...message, isMine: true }} language={language}>
              {message.problem ? (
                <span role="alert">
                  {wordsOf(message.problem, language) || t('Not sent. Please check your connection.')}{' '}
                  {state === 'open' && (
                    <button type="button" className="visit-more" onClick={visit.retry}>
                      {t('Try again')}
                    </button>
                  )}
                </span>
              ) : (
                t('Sending…')
              )}
            </Said>
          ))}
        </div>
      </div>
      {state === 'open' && <Composer {...{ gateway, language, isBegun }} send={visit.send} />}
      {state === 'ended' && (
        <footer className="visit-end">
          <p>{t('This conversation has ended.')}</p>
          <button type="button" className="visit-button" onClick={visit.beginAnew}>
            {t('Start a new one')}
          </button>
        </footer>
      )}
      {state === 'closed' && (
        <footer className="visit-end">
          <p>
            {t('The chat is closed at the moment.')} {messages.length > 0 && t('What you wrote stays here.')}
          </p>
        </footer>
      )}
    </main>
  )
}

const wordsOf = ({ message, translations }: CallError, language: Language) =>
  pickLanguageText(language, message, ...translations)

interface SaidProps {
  message: Pick<VisitorMessage, 'body' | 'files' | 'isMine'> | (Outgoing & { isMine: true })
  language: Language
  children: ReactNode
}

function Said({ message: { body, files, isMine }, language, children }: SaidProps) {
  return (
    <div className={isMine ? 'visit-said is-mine' : 'visit-said'}>
      {body && (
        <p className="visit-bubble" dir="auto">
          {body}
        </p>
      )}
      {files.map((file, at) => (
        <FileName key={at} file={file} language={language} />
      ))}
      <div className="visit-state">{children}</div>
    </div>
  )
}

const FileName = ({ file: { name, size }, language }: { file: VisitorFile; language: Language }) => (
  <span className="visit-file">
    <AttachIcon size={16} />
    <bdi>{name}</bdi>
    <small>{formatFileSize(size, language)}</small>
  </span>
)

interface ComposerProps extends Pick<VisitorChatProps, 'gateway' | 'language'> {
  isBegun: boolean
  send: (body: string, files: File[]) => void
}

function Composer({ gateway: { filesPerMessage, fileBytes }, language, isBegun, send }: ComposerProps) {
  const t = textIn(language)
  const [text, setText] = useState('')
  const [files, setFiles] = useState<File[]>([])
  const [problem, setProblem] = useState('')
  const picker = useRef<HTMLInputElement>(null)
  const field = useRef<HTMLTextAreaElement>(null)
  const mayAttach = isBegun && filesPerMessage > 0

  function submit(event?: FormEvent) {
    event?.preventDefault()
    if (!text.trim() && !files.length) return
    send(text.trim(), files)
    setText('')
    setFiles([])
    setProblem('')
    field.current?.focus()
  }
  const sendByKey = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
    event.preventDefault()
    submit()
  }
  function attach({ target }: ChangeEvent<HTMLInputElement>) {
    const chosen = [...(target.files ?? [])]
    target.value = ''
    const large = chosen.find(({ size }) => size > fileBytes)
    const all = [...files, ...chosen.filter(file => file !== large)]
    setFiles(all.slice(0, filesPerMessage))
    if (large) setProblem(t('{0} is too large.', large.name))
    else setProblem(all.length > filesPerMessage ? t('Attach {0} files at most.', filesPerMessage) : '')
  }

  return (
    <form className="visit-foot" onSubmit={submit}>
      {files.length > 0 && (
        <div className="visit-files">
          {files.map((file, at) => (
            <span key={at} className="visit-attached">
              <FileName file={file} language={language} />
              <button
                type="button"
                className="visit-icon"
                aria-label={t('Remove {0}', file.name)}
                onClick={() => setFiles(files.filter(each => each !== file))}
              >
                <RemoveIcon size={16} />
              </button>
            </span>
          ))}
        </div>
      )}
      <div className="visit-composer">
        {mayAttach && (
          <>
            <input ref={picker} type="file" multiple hidden onChange={attach} />
            <button
              type="button"
              className="visit-icon"
              aria-label={t('Attach files')}
              onClick={() => picker.current?.click()}
            >
              <AttachIcon size={18} />
            </button>
          </>
        )}
        <textarea
          ref={field}
          rows={1}
          dir="auto"
          aria-label={t('Write a message')}
          placeholder={t('Write a message')}
          maxLength={MOST_CHAT_LETTERS}
          value={text}
          onChange={event => setText(event.target.value)}
          onKeyDown={sendByKey}
        />
        <button type="submit" className="visit-icon" aria-label={t('Send')} disabled={!text.trim() && !files.length}>
          <SendIcon size={18} />
        </button>
      </div>
      <p className="visit-limit" role={problem ? 'alert' : undefined}>
        {problem ||
          (mayAttach && t('Up to {0} files of {1} each', filesPerMessage, formatFileSize(fileBytes, language)))}
      </p>
    </form>
  )
}

import '#client/ui/kit/Field.css'
import './MentionInput.css'
import {
  type ChangeEvent,
  type ClipboardEvent,
  type ComponentProps,
  type KeyboardEvent,
  type ReactNode,
  Suspense,
  useId,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { ComposerEnterAction, resolveComposerEnterAction } from '#client/chat/shared/composer/composerTextarea.ts'
import { hasMixedLines } from '#client/chat/shared/composer/hasMixedLines.ts'
import { mentionByName } from '#client/chat/shared/composer/mentionByName.ts'
import {
  editMentionText,
  mentionBeside,
  type MentionText,
  openMentionText,
  storedPart,
} from '#client/chat/shared/composer/mentionText.ts'
import type { MentionMenuKeys } from '#client/chat/shared/composer/suggestions/MentionMenu.tsx'
import type { MentionSuggestion } from '#client/chat/shared/composer/suggestions/useMentionSuggestions.tsx'
import {
  buildMention,
  buildTaskMention,
  detectMentionTrigger,
  resolveTaskLink,
  taskIdFromLink,
  withSpaces,
} from '#client/chat/shared/composer/taskLinkMentions.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { taskAccess } from '#client/tasks/shared/taskAccess.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useFormField } from '#client/ui/kit/FormField.tsx'
import { memberDirectories } from '#client/ui/people/memberDirectories.ts'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import { directionOf } from '#common/core/text/language.ts'
import { type MentionEntry, storeMentions, toMentionDisplayText, toMentionPlainText } from '#common/people/mentions.ts'

const MentionMenu = lazyPage(() => import('#client/chat/shared/composer/suggestions/MentionMenu.tsx'), 'MentionMenu')

/** The clipboard holds a text in several forms: this one is ours. */
const STORED_TEXT = 'application/x-ririda-text'

export interface MentionInputProps extends Omit<ComponentProps<'textarea'>, 'value' | 'defaultValue' | 'onChange'> {
  /** The text as it is stored, with its mentions (common/people/mentions.ts). */
  value: string
  onChange: (value: string, shown: { displayValue: string; mentions: MentionEntry[] }) => void
  /** Whose people and things can be mentioned. The active one, if none is given. */
  workspaceId?: string | null
  /** Groups that can be mentioned too: `everyone` in a conversation, `assignees` of a task. */
  specialMentions?: string | readonly string[]
  /** Addresses of those who are offered before others, as they take part. */
  closest?: readonly string[]
  /** Whether Enter is for whoever uses this, which then hears of it in `onKeyDown`. Otherwise it begins a line. */
  submitOnEnter?: boolean
  /** Stands at the end of the last line, such as a button. */
  tools?: ReactNode
}

/**
 * A text in which people, teams, tasks, spaces and channels can be mentioned: a sign such as "@" opens what there is. It
 * grows with what is written in it, up to the height that its class allows.
 */
export function MentionInput({
  value,
  onChange,
  workspaceId,
  specialMentions,
  closest,
  submitOnEnter = true,
  tools,
  className,
  rows = 1,
  onKeyDown,
  onPaste,
  onFocus,
  onSelect,
  onBlur,
  ref,
  ...props
}: MentionInputProps) {
  const { language } = useLanguage()
  const menuId = useId()
  const field = useRef<HTMLTextAreaElement>(null)
  useImperativeHandle(ref, () => field.current!)
  const keys = useRef<MentionMenuKeys>(null)
  /** Mentions that are about to appear in the text. */
  const coming = useRef<readonly MentionEntry[]>([])

  const [written, setWritten] = useState(() => openMentionText(value))
  const content = storeMentions(written.text, written.located) === value ? written : openMentionText(value)
  const { text, located } = content
  const fallback = directionOf(language)
  const direction = text ? detectTextDirection(text, { fallback }) : undefined

  const [caret, setCaret] = useState<number | null>(null)
  /** Where a mention begins for which nobody wants the menu. */
  const [closedAt, setClosedAt] = useState<number | null>(null)
  const [highlighted, setHighlighted] = useState<string>()
  const trigger = caret === null ? null : detectMentionTrigger(text, caret)
  const isWritten = located.some(({ start, end }) => trigger && start <= trigger.start && trigger.start < end)
  const typed = trigger && !isWritten && trigger.start !== closedAt ? trigger : null
  const close = () => setClosedAt(trigger?.start ?? null)

  function follow({ target }: ChangeEvent<HTMLTextAreaElement>) {
    const known = { known: [...coming.current, ...content.known] }
    const next = editMentionText({ ...content, ...known }, target.value, target.selectionEnd)
    setWritten(next)
    setCaret(target.selectionEnd)
    if (closedAt !== null && target.value[closedAt] !== text[closedAt]) setClosedAt(null)
    onChange(storeMentions(next.text, next.located), {
      displayValue: next.text,
      mentions: next.located.map(({ mention }) => mention),
    })
  }

  /** Puts a text in the place of what is selected, as if it had been typed, so that it can be taken back. */
  function type(text: string, mentions: readonly MentionEntry[]) {
    coming.current = mentions
    // Nothing else that browsers know of can be undone by the person.
    document.execCommand('insertText', false, text)
    coming.current = []
  }
  function insert(mention: MentionEntry, start: number, end: number) {
    const element = field.current
    if (!element) return
    element.focus()
    element.setSelectionRange(start, end)
    type(withSpaces(element.value.slice(0, start), mention.display, element.value.slice(end)), [mention])
  }

  function choose({ mentionType, id, name }: MentionSuggestion) {
    if (typed) insert(buildMention({ mentionType, id, name }), typed.start, typed.end)
  }

  function answerKey(event: KeyboardEvent<HTMLTextAreaElement>) {
    const { selectionStart: start, selectionEnd: end } = event.currentTarget
    if (event.nativeEvent.isComposing) return onKeyDown?.(event)
    const action = resolveComposerEnterAction(event, { submitOnEnter })
    if (action === ComposerEnterAction.NEWLINE) close()
    else if (keys.current?.answer(event)) {
      event.preventDefault()
      event.stopPropagation()
      return
    }
    onKeyDown?.(event)
    if (event.defaultPrevented || start !== end || (event.key !== 'Backspace' && event.key !== 'Delete')) return
    // A mention is deleted as a whole.
    const beside = mentionBeside(content, start, event.key)
    if (beside) event.currentTarget.setSelectionRange(beside.start, beside.end)
  }

  /** Others read the names, and where somebody writes here, they mean the same as before. */
  function copy(event: ClipboardEvent<HTMLTextAreaElement>) {
    const { selectionStart, selectionEnd } = event.currentTarget
    const stored = storedPart(content, selectionStart, selectionEnd)
    if (stored === text.slice(selectionStart, selectionEnd)) return // nothing is mentioned in it
    event.preventDefault()
    event.clipboardData.setData('text/plain', toMentionPlainText(stored))
    event.clipboardData.setData(STORED_TEXT, stored)
    if (event.type === 'cut') document.execCommand('delete')
  }

  function paste(event: ClipboardEvent<HTMLTextAreaElement>) {
    onPaste?.(event)
    if (event.defaultPrevented) return
    const pasted = event.clipboardData.getData(STORED_TEXT) || event.clipboardData.getData('text/plain')
    const { members } = memberDirectories.open(workspaceId || getActiveWorkspaceId()).getSnapshot()
    const { text, mentions } = toMentionDisplayText(pasted, {
      resolveLegacyMention: mentionByName(members, specialMentions),
    })
    const link = pasted.trim()
    if (mentions.length) {
      event.preventDefault()
      type(text, mentions)
    } else if (taskIdFromLink(link)) void mentionTaskOf(link)
  }

  /** The address of a task stands there like any other, until the task behind it is known. */
  async function mentionTaskOf(link: string) {
    const task = await resolveTaskLink(link, taskAccess.resolveLink, workspaceId || getActiveWorkspaceId()).catch(
      () => null,
    )
    const element = field.current
    const mention = task && buildTaskMention(task)
    const start = element?.value.lastIndexOf(link) ?? -1
    if (mention && start >= 0) insert(mention, start, start + link.length)
  }

  return (
    <div className={classNames('mention-input', className)} data-disabled={props.disabled || undefined}>
      <div
        className="mention-input-text"
        dir={direction}
        data-mixed={hasMixedLines(text) || undefined}
        style={{ minHeight: `${rows}lh` }}
      >
        <div className="mention-input-shown" aria-hidden>
          <Shown content={content} from={0} to={typed?.start ?? text.length} />
          {typed && (
            <Suspense>
              <MentionMenu
                id={menuId}
                typed={typed}
                workspaceId={workspaceId || undefined}
                specialMentions={specialMentions}
                closest={closest}
                keys={keys}
                onChoose={choose}
                onHighlight={setHighlighted}
                onClose={close}
              />
            </Suspense>
          )}
          {typed && <Shown content={content} from={typed.start} to={text.length} />}
          {'\u200b' /* an empty last line is as high as the others */}
        </div>
        <textarea
          ref={field}
          rows={rows}
          value={text}
          onChange={follow}
          onKeyDown={answerKey}
          onCopy={copy}
          onCut={copy}
          onPaste={paste}
          onFocus={event => {
            MentionMenu.preload().catch(() => {}) // the next focus tries again
            onFocus?.(event)
          }}
          onSelect={event => {
            const { selectionStart, selectionEnd } = event.currentTarget
            setCaret(selectionStart === selectionEnd ? selectionEnd : null)
            onSelect?.(event)
          }}
          onBlur={event => {
            setCaret(null)
            onBlur?.(event)
          }}
          aria-autocomplete="list"
          aria-controls={highlighted && menuId}
          aria-activedescendant={highlighted}
          {...useFormField()}
          {...props}
        />
      </div>
      {tools}
    </div>
  )
}

interface ShownProps {
  content: MentionText
  from: number
  to: number
}

/** A part of the text with its mentions in colour. It lies over what is typed, letter upon letter. */
function Shown({ content: { text, located }, from, to }: ShownProps) {
  const parts: ReactNode[] = []
  let at = from
  for (const { mention, start, end } of located.filter(({ start, end }) => start >= from && end <= to)) {
    const bracket = start + mention.display.indexOf('[')
    parts.push(
      text.slice(at, start),
      <span key={start} className="mention-input-mention">
        {text.slice(start, bracket)}
        <i>[</i>
        {text.slice(bracket + 1, end - 1)}
        <i>]</i>
      </span>,
    )
    at = end
  }
  return [...parts, text.slice(at, to)]
}

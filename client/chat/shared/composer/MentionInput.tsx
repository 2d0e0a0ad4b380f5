import '#client/ui/kit/Field.css'
import './MentionInput.css'
import {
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
import { type MentionField, typeInto } from '#client/chat/shared/composer/mentionField.ts'
import { type MentionText, storedPart } from '#client/chat/shared/composer/mentionText.ts'
import { RichMentionEditor } from '#client/chat/shared/composer/RichMentionEditor.tsx'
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
import { EntityMentionCard } from '#client/chat/shared/message/EntityMentionCard.tsx'
import { UserMention } from '#client/chat/shared/message/UserMention.tsx'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { taskAccess } from '#client/tasks/shared/taskAccess.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useEditableFormField } from '#client/ui/kit/FormField.tsx'
import { memberDirectories } from '#client/ui/people/memberDirectories.ts'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import { directionOf } from '#common/core/text/language.ts'
import { type MentionEntry, showMentions, storeMentions, toMentionPlainText } from '#common/people/mentions.ts'

const MentionMenu = lazyPage(() => import('#client/chat/shared/composer/suggestions/MentionMenu.tsx'), 'MentionMenu')

/** The clipboard holds a text in several forms: this one is ours. */
const STORED_TEXT = 'application/x-ririda-text'

export interface MentionInputProps extends Pick<
  ComponentProps<typeof RichMentionEditor>,
  'ref' | 'placeholder' | 'disabled' | 'className' | 'aria-label' | 'onKeyDown' | 'onPaste' | 'onFocus' | 'onBlur'
> {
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
  /** So many lines have room in it when it is empty. */
  rows?: number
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
  onBlur,
  ref,
  ...props
}: MentionInputProps) {
  const { language } = useLanguage()
  const menuId = useId()
  const field = useRef<MentionField>(null)
  useImperativeHandle(ref, () => field.current!)
  const keys = useRef<MentionMenuKeys>(null)

  const [written, setWritten] = useState<MentionText>(() => showMentions(value))
  const content = storeMentions(written.text, written.located) === value ? written : showMentions(value)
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

  function follow(next: MentionText, caret: number) {
    setWritten(next)
    setCaret(caret)
    if (closedAt !== null && next.text[closedAt] !== text[closedAt]) setClosedAt(null)
    onChange(storeMentions(next.text, next.located), {
      displayValue: next.text,
      mentions: next.located.map(({ mention }) => mention),
    })
  }

  function insert(mention: MentionEntry, start: number, end: number) {
    const element = field.current
    if (!element) return
    const { value, selectionEnd } = element
    element.focus()
    element.setSelectionRange(start, end)
    const spaced = showMentions(withSpaces(value.slice(0, start), mention.raw, value.slice(end)))
    typeInto(element, spaced)
    // Whoever has written on since stays where they are.
    const on = selectionEnd - end
    if (on > 0) element.setSelectionRange(start + spaced.text.length + on, start + spaced.text.length + on)
  }

  function choose({ mentionType, id, name }: MentionSuggestion) {
    if (typed) insert(buildMention({ mentionType, id, name }), typed.start, typed.end)
  }

  function answerKey(event: KeyboardEvent<HTMLDivElement>) {
    if (event.nativeEvent.isComposing) return onKeyDown?.(event)
    const action = resolveComposerEnterAction(event, { submitOnEnter })
    if (action === ComposerEnterAction.NEWLINE) close()
    else if (keys.current?.answer(event)) {
      event.preventDefault()
      event.stopPropagation()
      return
    }
    onKeyDown?.(event)
  }

  /** Others read the names, and where somebody writes here, they mean the same as before. */
  function copy(event: ClipboardEvent<HTMLDivElement>) {
    const { selectionStart, selectionEnd } = field.current!
    if (selectionStart === selectionEnd) return
    const stored = storedPart(content, selectionStart, selectionEnd)
    event.preventDefault()
    event.clipboardData.setData('text/plain', toMentionPlainText(stored))
    event.clipboardData.setData(STORED_TEXT, stored)
    if (event.type === 'cut') typeInto(field.current!, '')
  }

  function paste(event: ClipboardEvent<HTMLDivElement>) {
    onPaste?.(event)
    if (event.defaultPrevented) return
    const pasted = event.clipboardData.getData(STORED_TEXT) || event.clipboardData.getData('text/plain')
    const { members } = memberDirectories.open(workspaceId || getActiveWorkspaceId()).getSnapshot()
    const content = showMentions(pasted.replaceAll('\r\n', '\n'), {
      resolveLegacyMention: mentionByName(members, specialMentions),
    })
    event.preventDefault()
    typeInto(field.current!, content)
    const link = pasted.trim()
    if (!content.located.length && taskIdFromLink(link)) void mentionTaskOf(link)
  }

  /** The address of a task stands there like any other, until the task behind it is known. */
  async function mentionTaskOf(link: string) {
    const task = await resolveTaskLink(link, taskAccess.resolveLink, workspaceId || getActiveWorkspaceId()).catch(
      () => null,
    )
    const mention = task && buildTaskMention(task)
    const start = field.current?.value.lastIndexOf(link) ?? -1
    if (mention && start >= 0) insert(mention, start, start + link.length)
  }

  return (
    <div className={classNames('mention-input', className)} data-disabled={props.disabled || undefined}>
      <RichMentionEditor
        ref={field}
        value={content}
        onChange={follow}
        renderMention={drawMention}
        dir={direction}
        data-mixed={hasMixedLines(text) || undefined}
        style={{ minHeight: `${rows}lh` }}
        onKeyDown={answerKey}
        onCopy={copy}
        onCut={copy}
        onPaste={paste}
        onFocus={event => {
          MentionMenu.preload().catch(() => {}) // the next focus tries again
          onFocus?.(event)
        }}
        onSelect={(start, end) => setCaret(start === end ? end : null)}
        onBlur={event => {
          setCaret(null)
          onBlur?.(event)
        }}
        aria-autocomplete="list"
        aria-controls={highlighted && menuId}
        aria-activedescendant={highlighted}
        {...useEditableFormField()}
        {...props}
      />
      {typed && (
        <Suspense>
          <MentionMenu
            id={menuId}
            field={field}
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
      {tools}
    </div>
  )
}

/** As the message will show it. */
const drawMention = (mention: MentionEntry) =>
  mention.mentionType === 'people' ? (
    <UserMention email={mention.mentionId} label={mention.label} interactive={false} />
  ) : (
    <EntityMentionCard mention={mention} interactive={false} />
  )

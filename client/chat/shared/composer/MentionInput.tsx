import '#client/ui/kit/Field.css'
import './MentionInput.css'
import {
  type ClipboardEvent,
  type ComponentProps,
  type KeyboardEvent,
  type ReactNode,
  Suspense,
  type SyntheticEvent,
  useId,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { hasMixedLines } from '#client/chat/composer/hasMixedLines.ts'
import { type MentionText, storedPart } from '#client/chat/composer/mentionText.ts'
import { recognisePasted } from '#client/chat/composer/pastedMentions.ts'
import { RichMentionEditor } from '#client/chat/composer/RichMentionEditor.tsx'
import type { MentionMenuKeys } from '#client/chat/composer/suggestions/MentionMenu.tsx'
import type { MentionSuggestion } from '#client/chat/composer/suggestions/useMentionSuggestions.tsx'
import { buildMention, detectMentionTrigger, withSpaces } from '#client/chat/composer/typedMentions.ts'
import { EntityMentionCard } from '#client/chat/message/EntityMentionCard.tsx'
import { ComposerEnterAction, resolveComposerEnterAction } from '#client/chat/shared/composer/composerTextarea.ts'
import { giveStored, takeStored } from '#client/chat/shared/composer/copyStored.ts'
import { type MentionField, typeInto } from '#client/chat/shared/composer/mentionField.ts'
import { UserMention } from '#client/chat/shared/message/UserMention.tsx'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useEditableFormField } from '#client/ui/kit/FormField.tsx'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import { directionOf } from '#common/core/text/language.ts'
import { type MentionEntry, showMentions, storeMentions } from '#common/people/mentions.ts'

const MentionMenu = lazyPage(() => import('#client/chat/composer/suggestions/MentionMenu.tsx'), 'MentionMenu')

const mayMention = /@\[|^\s*\S*\/\S+\s*$/

export interface MentionInputProps extends Pick<
  ComponentProps<typeof RichMentionEditor>,
  | 'ref'
  | 'placeholder'
  | 'disabled'
  | 'className'
  | 'aria-label'
  | 'aria-keyshortcuts'
  | 'onKeyDown'
  | 'onPaste'
  | 'onFocus'
  | 'onBlur'
> {
  /** The text as it is stored, with its mentions (common/people/mentions.ts). */
  value: string
  onChange: (value: string, shown: { displayValue: string; mentions: MentionEntry[] }) => void
  /** Whose people and things can be mentioned. The active one, if none is given. */
  workspaceId?: string | null
  /** Groups that can be mentioned too: `everyone` in a conversation, `assignees` of a task. */
  specialMentions?: string | readonly string[]
  /** Addresses of those who read what is written here. They are offered before others, who hear nothing of it. */
  readers?: readonly string[]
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
  readers,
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

  function replace(start: number, end: number, next: MentionText) {
    const element = field.current!
    const { selectionEnd } = element
    element.setSelectionRange(start, end)
    typeInto(element, next)
    // Whoever has written on since stays where they are.
    if (selectionEnd > end) element.setSelectionRange(start + next.text.length + selectionEnd - end)
  }

  function choose({ mentionType, id, name }: MentionSuggestion, after = ' ') {
    if (!typed) return
    const { start, end } = typed
    const { raw } = buildMention({ mentionType, id, name })
    field.current!.focus()
    const rest = text.slice(end)
    replace(start, end, showMentions(after === ' ' ? withSpaces(text.slice(0, start), raw, rest) : raw + after))
  }

  function answerKey(event: KeyboardEvent<HTMLDivElement>) {
    if (event.nativeEvent.isComposing) return onKeyDown?.(event)
    // Whoever has somebody highlighted means them, also where the key would begin a line.
    if (resolveComposerEnterAction(event) === ComposerEnterAction.NEWLINE) close()
    else if (keys.current?.answer(event)) {
      event.preventDefault()
      event.stopPropagation()
      return
    }
    onKeyDown?.(event)
  }

  function give(event: SyntheticEvent, transfer: DataTransfer) {
    const { selectionStart, selectionEnd } = field.current!
    if (selectionStart === selectionEnd) return
    giveStored(transfer, storedPart(content, selectionStart, selectionEnd))
    if (event.type === 'dragstart') return
    event.preventDefault()
    if (event.type === 'cut') typeInto(field.current!, '')
  }
  const copy = (event: ClipboardEvent) => give(event, event.clipboardData)

  function take(transfer: DataTransfer, kind?: string) {
    const written = takeStored(transfer)
    typeInto(field.current!, showMentions(written), kind)
    if (mayMention.test(written)) void recognise(written)
  }

  async function recognise(written: string) {
    const meant = await recognisePasted(written, workspaceId || getActiveWorkspaceId(), specialMentions)
    const { text } = showMentions(written)
    const start = field.current?.value.lastIndexOf(text) ?? -1
    if (meant && start >= 0) replace(start, start + text.length, meant)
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
        onDragStart={event => give(event, event.dataTransfer)}
        onTake={take}
        onPaste={event => {
          onPaste?.(event)
          if (event.defaultPrevented) return
          event.preventDefault()
          take(event.clipboardData)
        }}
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
            readers={readers}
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

import {
  type ComponentProps,
  type KeyboardEvent,
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { createPortal } from 'react-dom'
import { createTextHistory } from '#client/chat/composer/createTextHistory.ts'
import { isSameText, type MentionText } from '#client/chat/composer/mentionText.ts'
import { commandKey } from '#client/chat/shared/composer/composerTextarea.ts'
import {
  drawField,
  equipField,
  isTidy,
  type MentionField,
  mentionOf,
  mentionNodes,
  readField,
  typeInto,
} from '#client/chat/shared/composer/mentionField.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import type { MentionEntry } from '#common/people/mentions.ts'

interface RichMentionEditorProps extends Omit<
  ComponentProps<'div'>,
  'onChange' | 'onSelect' | 'onInput' | 'ref' | 'children'
> {
  value: MentionText
  onChange: (content: MentionText, caret: number) => void
  /** Hears what is selected whenever the person moves the caret. */
  onSelect: (start: number, end: number) => void
  /** Puts what comes from elsewhere in the place of what is selected. `kind` is that of the edit: see `typeInto`. */
  onTake: (transfer: DataTransfer, kind?: string) => void
  /** What stands in the place of a mention. */
  renderMention: (mention: MentionEntry) => ReactNode
  placeholder?: string
  disabled?: boolean
  ref?: Ref<MentionField>
}

const nothing: MentionText = { text: '', located: [] }

/** A text to write in, which shows its mentions as they will be read. Others use it like a text area: see `MentionField`. */
export function RichMentionEditor({
  value,
  onChange,
  onSelect,
  onTake,
  renderMention,
  onKeyDown,
  placeholder = '',
  disabled = false,
  className,
  ref,
  ...props
}: RichMentionEditorProps) {
  const root = useRef<HTMLDivElement>(null)
  const field = useRef<MentionField>(null)
  useImperativeHandle(ref, () => (field.current = equipField(root.current!)), [])
  const [history] = useState(() => createTextHistory(nothing))
  /** What stands in the field. The browser writes there, and is left alone unless somebody else has changed the text. */
  const shown = useRef(nothing)
  const isComposing = useRef(false)
  const [chips, setChips] = useState<readonly HTMLElement[]>([])

  function show(content: MentionText) {
    drawField(root.current!, content)
    notice(content)
  }
  function notice(content: MentionText) {
    shown.current = content
    const next = mentionNodes(root.current!)
    setChips(now => (now.length === next.length && now.every((chip, at) => chip === next[at]) ? now : next))
  }

  useLayoutEffect(() => {
    if (isSameText(value, shown.current)) return
    show(value)
    const { length } = value.text
    history.begin(value, length)
    field.current!.setSelectionRange(length)
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- what it calls only reads references
  }, [value, history])

  function follow(kind: string) {
    const element = field.current!
    const content = readField(element)
    const { selectionStart: start, selectionEnd: end } = element
    if (!isComposing.current && !isTidy(element)) {
      drawField(element, content)
      element.setSelectionRange(start, end)
    }
    notice(content)
    history.add({ content, start, end }, kind)
    onChange(content, end)
  }

  function travel(by: 1 | -1) {
    const step = history.step(by)
    if (!step) return
    show(step.content)
    field.current!.setSelectionRange(step.start, step.end)
    onChange(step.content, step.end)
  }

  const answerInput = useEffectEvent((event: InputEvent) => {
    const { inputType, dataTransfer } = event
    if (isComposing.current) return
    const element = field.current!
    const removed =
      /^delete.*(Backward|Forward)$/.exec(inputType) && removedPart(element, inputType.endsWith('Backward'))
    if (removed) {
      event.preventDefault()
      element.setSelectionRange(...removed)
      typeInto(element, '')
    } else if (inputType === 'historyUndo' || inputType === 'historyRedo') {
      event.preventDefault()
      travel(inputType === 'historyUndo' ? -1 : 1)
    } else if (inputType === 'insertParagraph' || inputType === 'insertLineBreak') {
      event.preventDefault()
      typeInto(element, '\n')
    } else if (inputType.startsWith('format')) event.preventDefault()
    else if (dataTransfer && inputType !== 'insertReplacementText') {
      event.preventDefault()
      if (inputType !== 'insertFromDrop') return onTake(dataTransfer)
      const [place] = event.getTargetRanges()
      if (place)
        getSelection()?.setBaseAndExtent(place.startContainer, place.startOffset, place.endContainer, place.endOffset)
      onTake(dataTransfer, 'deleteByDrag') // one step with the way there
    }
  })
  const followSelection = useEffectEvent(() => {
    const element = field.current
    if (!element || document.activeElement !== element) return
    const { selectionStart, selectionEnd } = element
    history.move(selectionStart, selectionEnd)
    onSelect(selectionStart, selectionEnd)
  })
  useEffect(() => {
    const element = root.current!
    const listener = (event: InputEvent) => answerInput(event)
    const selectionListener = () => followSelection()
    element.addEventListener('beforeinput', listener)
    document.addEventListener('selectionchange', selectionListener)
    return () => {
      element.removeEventListener('beforeinput', listener)
      document.removeEventListener('selectionchange', selectionListener)
    }
  }, [])

  function answerKey(event: KeyboardEvent<HTMLDivElement>) {
    onKeyDown?.(event)
    if (event.defaultPrevented || event.altKey || !(event.ctrlKey || event.metaKey)) return
    const key = commandKey(event)
    if (key !== 'z' && key !== 'y') return
    event.preventDefault()
    travel(key === 'z' && !event.shiftKey ? -1 : 1)
  }

  return (
    <>
      <div
        ref={root}
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a text area shows nothing but letters
        role="textbox"
        tabIndex={disabled ? undefined : 0}
        aria-multiline
        aria-disabled={disabled || undefined}
        aria-placeholder={placeholder || undefined}
        contentEditable={!disabled}
        suppressContentEditableWarning
        data-rich-mention-editor
        data-placeholder={placeholder}
        data-empty={!value.text || undefined}
        spellCheck
        className={classNames('chat-composer-rich-input', className)}
        onInput={({ nativeEvent }) => follow((nativeEvent as InputEvent).inputType ?? '')}
        onKeyDown={answerKey}
        onCompositionStart={() => (isComposing.current = true)}
        onCompositionEnd={() => {
          isComposing.current = false
          follow('insertCompositionText')
        }}
        {...props}
      />
      {chips.map((chip, at) => {
        const mention = mentionOf(chip)
        return mention && createPortal(renderMention(mention), chip, String(at))
      })}
    </>
  )
}

/** What a deletion takes away that browsers do not do alike: what is selected, a mention as a whole, or the end of a line. */
function removedPart(field: MentionField, isBackward: boolean): [start: number, end: number] | undefined {
  const { selectionStart: start, selectionEnd: end } = field
  if (start !== end) return [start, end]
  const { text, located } = readField(field)
  const mention = located.find(mention => start === (isBackward ? mention.end : mention.start))
  if (mention) return [mention.start, mention.end]
  const next = isBackward ? start - 1 : start
  if (text[next] === '\n') return [next, next + 1]
}

import './MessageTable.css'
import {
  type KeyboardEvent,
  type ReactNode,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/shared/list/copy.ts'
import { type ListedMessage, MessageRow, type RowActions } from '#client/email/shared/list/MessageRow.tsx'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'

/** What can be done with chosen mails. */
export interface BulkAction {
  id: string
  label: string
  icon?: RiridaIcon
  /** It has a button of its own beside the menu. */
  isQuick?: boolean
  isDisabled?: boolean
}

interface MessageTableProps<Message extends ListedMessage> extends Omit<RowActions<Message>, 'onSelect'> {
  /** In their order. */
  messages: readonly Message[]
  /** Names what the list shows. With something else, nothing is chosen any more. */
  scope: string
  /** The one that is open beside the list. */
  currentId?: string
  /** By which a chosen one is known again. */
  keyOf?: (message: Message) => string
  bulkActions?: readonly BulkAction[]
  onBulkAction?: (id: string, messages: Message[]) => void
  /** What narrows the list. It gives its place to the actions as soon as something is chosen. */
  filters?: ReactNode
  /** The name of the group under which a mail stands, such as its day. */
  groupOf?: (message: Message) => string
  onNearEnd?: () => void
  isCompact?: boolean
  /** Stands for the rows where there are none. */
  children?: ReactNode
}

const idOf = ({ id }: ListedMessage) => id

/** Mails, one below the other, of which people open, star and choose some. */
export function MessageTable<Message extends ListedMessage>({
  messages,
  scope,
  currentId,
  keyOf = idOf,
  bulkActions = [],
  onBulkAction,
  filters,
  groupOf,
  onNearEnd,
  isCompact,
  children,
  ...actions
}: MessageTableProps<Message>) {
  const t = useText()
  const { summarize, onOpen, onStar, onNear, renderMarks, renderActions } = actions
  const [choice, setChoice] = useState({ scope, keys: new Set<string>() })
  if (choice.scope !== scope) setChoice({ scope, keys: new Set() })
  // What has left the list is not chosen any more.
  const chosen = useMemo(
    () => (choice.keys.size ? messages.filter(message => choice.keys.has(keyOf(message))) : []),
    [messages, choice, keyOf],
  )
  const canChoose = !!onBulkAction
  const choose = useCallback(
    (some: readonly Message[], isSelected: boolean) =>
      setChoice(({ scope, keys }) => {
        const next = new Set(keys)
        for (const message of some) next[isSelected ? 'add' : 'delete'](keyOf(message))
        return { scope, keys: next }
      }),
    [keyOf],
  )
  const clear = () => setChoice({ scope, keys: new Set() })

  const onSelect = useMemo(
    () => (canChoose ? (message: Message, isSelected: boolean) => choose([message], isSelected) : undefined),
    [canChoose, choose],
  )
  const draw = useCallback(
    (row: Message | string) =>
      typeof row === 'string' ? (
        <h2 key={row} className="mail-group">
          {row}
        </h2>
      ) : (
        <MessageRow
          key={row.id}
          message={row}
          isCurrent={row.id === currentId}
          isSelected={choice.keys.has(keyOf(row))}
          summarize={summarize}
          onOpen={onOpen}
          onStar={onStar}
          onSelect={onSelect}
          onNear={onNear}
          renderMarks={renderMarks}
          renderActions={renderActions}
        />
      ),
    [currentId, choice, keyOf, summarize, onOpen, onStar, onSelect, onNear, renderMarks, renderActions],
  )
  // Another list, such as what somebody has looked for, begins at its top.
  const box = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    box.current!.scrollTop = 0
  }, [scope])
  // Where a mail covers the list, its row gets the focus back when it closes.
  const lastId = useRef(currentId)
  useEffect(() => {
    const closedId = currentId ? undefined : lastId.current
    lastId.current = currentId
    if (!closedId || document.activeElement !== document.body) return
    const rows = [...box.current!.querySelectorAll<HTMLElement>('.mail-row')]
    rows
      .find(({ dataset }) => dataset.id === closedId)
      ?.querySelector<HTMLElement>('.mail-what')!
      .focus()
  }, [currentId])
  const rows = useMemo(() => withGroups(messages, groupOf), [messages, groupOf])

  return (
    <section
      aria-label={t('Email messages')}
      className="mail-table"
      data-compact={isCompact || undefined}
      data-choosing={chosen.length ? '' : undefined}
    >
      {chosen.length ? (
        <Chosen
          count={chosen.length}
          isAll={chosen.length === messages.length}
          chooseAll={isChecked => (isChecked ? choose(messages, true) : clear())}
          clear={clear}
          actions={bulkActions}
          run={id => onBulkAction?.(id, chosen)}
        />
      ) : (
        filters && <div className="mail-filters">{filters}</div>
      )}
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the rows take the keys */}
      <div ref={box} className="mail-rows" onKeyDown={moveFocus}>
        {messages.length > 0 ? (
          <LongList rows={rows} rowHeight={isCompact ? '44px' : '52px'} onNearEnd={onNearEnd}>
            {draw}
          </LongList>
        ) : (
          children
        )}
      </div>
    </section>
  )
}

function withGroups<Message>(messages: readonly Message[], groupOf?: (message: Message) => string) {
  if (!groupOf) return messages
  let last: string | undefined
  return messages.flatMap(message => {
    const group = groupOf(message)
    if (group === last) return [message]
    last = group
    return [group, message]
  })
}

/** Up and down go from mail to mail, and others to the first and the last. */
function moveFocus(event: KeyboardEvent<HTMLElement>) {
  const buttons = [...event.currentTarget.querySelectorAll<HTMLElement>('.mail-what')]
  const at = buttons.indexOf(event.target as HTMLElement)
  if (at < 0) return
  const steps: Record<string, HTMLElement | undefined> = {
    ArrowDown: buttons[at + 1] ?? buttons[at],
    ArrowUp: buttons[at - 1] ?? buttons[at],
    Home: buttons[0],
    End: buttons.at(-1),
  }
  if (!steps[event.key]) return
  event.preventDefault()
  steps[event.key]!.focus()
}

interface ChosenProps {
  count: number
  isAll: boolean
  chooseAll: (isChecked: boolean) => void
  clear: () => void
  actions: readonly BulkAction[]
  run: (id: string) => void
}

function Chosen({ count, isAll, chooseAll, clear, actions, run }: ChosenProps) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <div role="toolbar" aria-label={t('Message actions')} className="mail-filters mail-chosen">
      <Checkbox aria-label={t('Select messages')} checked={isAll || 'indeterminate'} onCheckedChange={chooseAll} />
      <output className="font-medium">{t('{0} selected', count.toLocaleString(language))}</output>
      <span className="ms-auto flex">
        {actions.map(
          ({ id, label, icon: Icon, isQuick, isDisabled }) =>
            isQuick &&
            Icon && (
              <RiridaIconButton key={id} label={label} disabled={isDisabled} onClick={() => run(id)}>
                <Icon size={16} />
              </RiridaIconButton>
            ),
        )}
        <DropdownMenu>
          <DropdownMenuTrigger>
            <RiridaIconButton label={t('Actions')}>
              <RiridaMore size={16} />
            </RiridaIconButton>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            {actions.map(({ id, label, icon: Icon, isDisabled }) => (
              <DropdownMenuItem key={id} disabled={isDisabled} onSelect={() => run(id)}>
                {Icon && <Icon size={16} />}
                {label}
              </DropdownMenuItem>
            ))}
          </DropdownMenuContent>
        </DropdownMenu>
        <RiridaIconButton label={t('Clear selection')} onClick={clear}>
          <CloseGlyph />
        </RiridaIconButton>
      </span>
    </div>
  )
}

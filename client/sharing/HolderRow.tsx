import type { ReactNode } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/sharing/copy.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger } from '#client/ui/kit/Select.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { allows, type Level } from '#common/access/reach.ts'
import { ACCESS_LEVELS, SPACE_ACCESS_LEVELS } from '#common/access/sharing.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { Holder, SharedKind } from '#common/sharing/functions.ts'

interface HolderRowProps {
  kind: SharedKind
  holder: Holder
  name: string
  /** What stands below the name, such as an address. */
  detail?: string
  /** Why no more is offered. */
  limit?: string
  picture: ReactNode
  isSelf: boolean
  isOwner: boolean
  /** False: the person only sees who has access. */
  canManage: boolean
  onLevel: (level: Level) => void
  /** Makes the space theirs. Missing where that cannot be. */
  onHandOver?: () => void
  onRemove: () => void
}

const origins = {
  Space: 'From Space',
  Folder: 'From Folder',
  List: 'From List',
  Task: 'From Task',
  DocumentFolder: 'From Folder',
  DocumentLibrary: 'From Library',
  involvement: 'Works on it',
} as const

const HAND_OVER = 'OWNER'

/** Somebody who reaches an item, or a team or a role. */
export function HolderRow({
  kind,
  holder,
  name,
  detail,
  limit,
  picture,
  isSelf,
  isOwner,
  canManage,
  ...actions
}: HolderRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { level, most, from, isKept } = holder
  const levels = kind === 'Space' ? SPACE_ACCESS_LEVELS : ACCESS_LEVELS
  const choice = levels.find(({ value }) => value === level) ?? levels.at(-1)!
  const labelOf = ({ label, labelFa, labelTr }: typeof choice) => pickLanguageText(language, label, labelFa, labelTr)
  const note = isSelf ? t('Your own access cannot be removed.') : undefined
  return (
    <li className="flex min-h-touch items-center gap-sm">
      {picture}
      <div className="min-w-0 flex-1">
        <div className="flex flex-wrap items-center gap-x-xs">
          <bdi className="line-clamp-2 wrap-anywhere">{name}</bdi>
          {isSelf && <Badge variant="secondary">{t('You')}</Badge>}
          {isOwner && <Badge variant="secondary">{t('Workspace owner')}</Badge>}
          {holder.owns && !isOwner && <Badge variant="secondary">{t('Owner')}</Badge>}
          {holder.isInvited && <Badge variant="outline">{t('Invited')}</Badge>}
          {from && <Badge variant="outline">{t(origins[from])}</Badge>}
        </div>
        {detail && detail !== name && (
          <p className="truncate type-caption text-muted">
            <bdi className="block truncate">{detail}</bdi>
          </p>
        )}
        {limit && <p className="type-caption text-muted">{limit}</p>}
      </div>
      {!canManage || isKept || from ? (
        <span className="flex-none text-muted">{labelOf(choice)}</span>
      ) : (
        <Select
          value={choice.value}
          onValueChange={value => (value === HAND_OVER ? actions.onHandOver?.() : actions.onLevel(value as Level))}
        >
          <SelectTrigger className="w-auto flex-none" aria-label={t('{0} access: {1}', name, labelOf(choice))}>
            <span>{labelOf(choice)}</span>
          </SelectTrigger>
          <SelectContent>
            {levels
              .filter(({ value }) => !most || allows(most, value))
              .map(each => (
                <SelectItem key={each.value} value={each.value}>
                  {labelOf(each)}
                </SelectItem>
              ))}
            {actions.onHandOver && <SelectItem value={HAND_OVER}>{t('Make owner')}</SelectItem>}
          </SelectContent>
        </Select>
      )}
      {canManage && (
        <Switch
          checked
          disabled={isKept}
          title={note}
          aria-label={note ?? t('Remove access for {0}', name)}
          onCheckedChange={actions.onRemove}
        />
      )}
    </li>
  )
}

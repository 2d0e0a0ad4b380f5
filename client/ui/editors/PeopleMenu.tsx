import { useMemo } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { LayerProps } from '#client/ui/editors/ChoiceMenu.tsx'
import { useText } from '#client/ui/editors/copy.ts'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { PeopleOptionList } from '#client/ui/people/PeopleOptionList.tsx'
import { toProfiles } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

interface PeopleMenuProps extends LayerProps {
  selected: readonly string[]
  onToggle: (email: string, isSelected: boolean) => void
  /** The active one, unless another is named. */
  workspaceId?: string
  /** What they are chosen for, unless they are to work on it. */
  title?: string
  /** See `PeopleOptionList`. */
  whyAlone?: string
}

/** Who works on it, or takes part. */
export default function PeopleMenu({
  selected,
  onToggle,
  workspaceId,
  title,
  whyAlone,
  children,
  ...layer
}: PeopleMenuProps) {
  const t = useText()
  const { user } = useAuth()
  const { members } = useMemberDirectory(workspaceId)
  const profiles = useMemo(() => toProfiles(members), [members])
  return (
    <Popover {...layer}>
      <PopoverTrigger>{children}</PopoverTrigger>
      <PopoverContent aria-label={title ?? t('Assignee')} className="p-0">
        <PeopleOptionList
          variant="compact"
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- it takes the focus that the popover was opened with
          autoFocus
          profiles={profiles}
          selectedEmails={selected}
          currentUserEmail={user?.email}
          whyAlone={whyAlone}
          onToggle={onToggle}
          onRequestClose={() => layer.onOpenChange?.(false)}
          searchPlaceholder={t('Search name or email...')}
          labels={{ select: title ?? t('Select assignees'), noMatches: t('No members found.') }}
        />
      </PopoverContent>
    </Popover>
  )
}

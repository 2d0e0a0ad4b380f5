import { useState } from 'react'
import type { SearchFilters as Filters } from '#client/chat/finding/conversationSearch.ts'
import { useText } from '#client/chat/finding/copy.ts'
import { ConversationIcon } from '#client/chat/shared/ConversationIcon.tsx'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { usePeople } from '#client/chat/shared/usePeople.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { CommandItem } from '#client/ui/command/Command.tsx'
import { SearchSelect } from '#client/ui/command/SearchSelect.tsx'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { Conversation } from '#common/chat/functions.ts'
import type { Day } from '#common/core/days.ts'

interface ChatSearchFiltersProps {
  channel: Conversation
  filters: Filters
  apply: (channelId: string, filters: Filters) => void
  onClose: () => void
}

/** In which conversation somebody looks, by whom a message is, what it holds, and between which days it was written. */
export function ChatSearchFilters({ channel: here, filters, apply, onClose }: ChatSearchFiltersProps) {
  const t = useText()
  const nameOf = useConversationName()
  const { conversations } = useConversations()
  const [channelId, setChannelId] = useState(here.id)
  const [{ sender, has, start, end }, setFilters] = useState(filters)
  const change = (patch: Filters) => setFilters(known => ({ ...known, ...patch }))
  const [isChoosing, setIsChoosing] = useState(false)
  const channel = conversations.find(({ id }) => id === channelId) ?? here
  const people = usePeople(channel)
  const { everybody } = useMemberDirectory(channel.workspace_id ?? undefined)
  const isWrong = !!start && !!end && start > end

  return (
    <FormDialog
      title={t('Search filters')}
      saveLabel={t('Apply')}
      canSave={!isWrong}
      save={() => apply(channelId, { sender, has, start, end })}
      otherAction={{
        label: t('Reset'),
        does: () => {
          setChannelId(here.id)
          setFilters({})
          return false
        },
      }}
      onClose={onClose}
    >
      <div>
        <span className="rd-label">{t('In')}</span>
        <SearchSelect
          label={t('In')}
          shown={<bdi className="truncate">{nameOf(channel)}</bdi>}
          words={{ search: t('Find a chat'), none: t('No matching conversations') }}
          isOpen={isChoosing}
          onOpenChange={setIsChoosing}
        >
          {conversations.map(each => (
            <CommandItem
              key={each.id}
              value={`${nameOf(each)} ${each.workspace_name ?? ''} ${each.id}`}
              onSelect={() => {
                setChannelId(each.id)
                change({ sender: undefined })
                setIsChoosing(false)
              }}
            >
              <ConversationIcon channel={each} size={20} />
              <bdi className="truncate">{nameOf(each)}</bdi>
              <small className="ms-auto text-muted">{each.workspace_name}</small>
            </CommandItem>
          ))}
        </SearchSelect>
      </div>
      <div>
        <span className="rd-label">{t('From')}</span>
        <PeopleMultiPicker
          fitTrigger
          selectionMode="single"
          ariaLabel={t('From')}
          members={channel.type === 'DM' ? (channel.member_emails ?? []).map(people) : everybody}
          selectedEmails={sender ? [sender] : []}
          onToggle={(email, isSelected) => change({ sender: isSelected ? email : undefined })}
          emptyLabel={t('Anyone')}
          searchPlaceholder={t('Search people')}
        />
      </div>
      <FormField label={t('Contains')}>
        <Select
          value={has ?? 'any'}
          onValueChange={value => change({ has: value === 'any' ? undefined : (value as Filters['has']) })}
        >
          <SelectTrigger>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value="any">{t('All')}</SelectItem>
            <SelectItem value="file">{t('File')}</SelectItem>
            <SelectItem value="link">{t('Link')}</SelectItem>
            <SelectItem value="voice">{t('Voice')}</SelectItem>
          </SelectContent>
        </Select>
      </FormField>
      <fieldset>
        <legend className="rd-label">{t('Date range')}</legend>
        <div className="flex gap-sm">
          <ChatSearchDayButton label={t('Since')} day={start} onChange={start => change({ start })} />
          <ChatSearchDayButton label={t('Until')} day={end} onChange={end => change({ end })} />
        </div>
        {isWrong && (
          <p role="alert" className="rd-hint rd-hint--error">
            {t('End date must follow the start date.')}
          </p>
        )}
      </fieldset>
    </FormDialog>
  )
}

interface ChatSearchDayButtonProps {
  label: string
  day?: Day
  onChange: (day?: Day) => void
}

function ChatSearchDayButton({ label, day, onChange }: ChatSearchDayButtonProps) {
  const { formatDate } = useDates()
  return (
    <DayPicker label={label} value={day ?? null} onChange={day => onChange(day ?? undefined)}>
      <Button type="button" variant="outline" className="flex-1" aria-label={day && `${label}: ${formatDate(day)}`}>
        {day ? formatDate(day) : label}
      </Button>
    </DayPicker>
  )
}

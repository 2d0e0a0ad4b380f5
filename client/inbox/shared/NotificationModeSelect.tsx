import type { ComponentProps } from 'react'
import { useText } from '#client/inbox/shared/copy.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { NotificationMode } from '#common/chat/badges.ts'

interface NotificationModeSelectProps extends Pick<ComponentProps<typeof SelectTrigger>, 'aria-labelledby'> {
  value: NotificationMode
  onChange: (mode: NotificationMode) => void
}

/** Asks of which messages of a conversation somebody is to hear. */
export function NotificationModeSelect({ value, onChange, ...trigger }: NotificationModeSelectProps) {
  const t = useText()
  return (
    <Select value={value} onValueChange={mode => onChange(mode as NotificationMode)}>
      <SelectTrigger {...trigger}>
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        <SelectItem value="all">{t('All messages')}</SelectItem>
        <SelectItem value="mentions">{t('Mentions only')}</SelectItem>
        <SelectItem value="none">{t('Nothing')}</SelectItem>
      </SelectContent>
    </Select>
  )
}

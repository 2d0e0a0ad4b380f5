import { useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { WorkspaceFinder } from '#client/interactions/finding/WorkspaceFinder.tsx'
import { useText } from '#client/interactions/hub/copy.ts'
import { type Expiry, EXPIRY_DAYS } from '#client/interactions/hub/expiry.ts'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { WorkspaceIdentity } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { FoundWorkspace } from '#common/interactions/functions.ts'

/** What is asked of another workspace, as somebody writes it. */
export interface ConnectionRequest {
  receiver?: FoundWorkspace
  name: string
  purpose: string
  expiry: Expiry
  /** For an expiry of one's own. */
  customDay: string
}

interface RequestFieldsProps {
  workspaceId: string
  /** How the asking workspace is called. */
  ownName: string
  request: ConnectionRequest
  onChange: (change: Partial<ConnectionRequest>) => void
}

/** Whom to ask, and what for. */
export function RequestFields({ workspaceId, ownName, request, onChange }: RequestFieldsProps) {
  const t = useText()
  const { formatDate } = useDates()
  const today = useToday()
  const { receiver, name, purpose, expiry, customDay } = request
  return (
    <>
      <WorkspaceFinder
        purpose="connect"
        workspaceId={workspaceId}
        chosenId={receiver?.id}
        onChoose={found => onChange({ receiver: found, name: `${ownName} + ${found.name}` })}
      >
        {receiver && <WorkspaceIdentity workspace={receiver} />}
      </WorkspaceFinder>
      {receiver && (
        <>
          <FormField label={t('Connection name')}>
            <Input dir="auto" maxLength={200} value={name} onChange={event => onChange({ name: event.target.value })} />
          </FormField>
          <FormField label={t('Purpose')} hint={t('Their admins read it when they decide.')}>
            <Textarea
              dir="auto"
              rows={2}
              maxLength={2000}
              value={purpose}
              onChange={event => onChange({ purpose: event.target.value })}
            />
          </FormField>
          <FormField label={t('The request expires')}>
            <Select value={expiry} onValueChange={value => onChange({ expiry: value as Expiry })}>
              <SelectTrigger>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                <SelectItem value="NEVER">{t('Never')}</SelectItem>
                {EXPIRY_DAYS.map(days => (
                  <SelectItem key={days} value={days}>
                    {t('In {0} days', days)}
                  </SelectItem>
                ))}
                <SelectItem value="CUSTOM">{t('On a day of your choice')}</SelectItem>
              </SelectContent>
            </Select>
          </FormField>
          {expiry === 'CUSTOM' && (
            <DayPicker
              label={t('Last day')}
              value={customDay || null}
              min={today}
              onChange={day => onChange({ customDay: day ?? '' })}
            >
              <Button
                type="button"
                variant="outline"
                className="justify-self-start"
                aria-label={customDay && `${t('Last day')}: ${formatDate(customDay)}`}
              >
                {customDay ? formatDate(customDay) : t('Choose a day')}
              </Button>
            </DayPicker>
          )}
        </>
      )}
    </>
  )
}

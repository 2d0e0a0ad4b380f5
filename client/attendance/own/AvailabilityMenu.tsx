import { useState } from 'react'
import { useText } from '#client/attendance/copy.ts'
import { wellbeingApi } from '#client/attendance/shared/wellbeingApi.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaChevronDown } from '#client/ui/icons/RiridaChevronDown.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { AVAILABILITIES, type Availability } from '#common/attendance/records.ts'

/** How the person can be reached, which others read on their card. */
export function AvailabilityMenu() {
  const t = useText()
  const { user } = useAuth()
  const { prompt } = useAppDialogs()
  const { records } = useRecords('AvailabilityRecord', { query: { employee_email: user?.email ?? '' }, limit: 1 })
  const { status: stored = 'AVAILABLE', note = '' } = records[0] ?? {}
  /** What was just chosen, until the server has it. */
  const [chosen, setChosen] = useState<Availability>()
  const status = chosen ?? stored
  const words = { AVAILABLE: t('Available'), BUSY: t('Busy'), AWAY: t('Away') }

  async function save(state: { status: Availability; note: string }) {
    setChosen(state.status)
    await attempt(() => wellbeingApi.updateAvailability(state), { failed: t('Your availability was not saved') })
    setChosen(undefined)
  }
  async function changeNote() {
    const typed = await prompt({
      title: t('Note on your availability'),
      inputLabel: t('Others read it on your card'),
      placeholder: t('Back at 15:00'),
      defaultValue: note,
      confirmLabel: t('Save'),
    })
    if (typeof typed === 'string') await save({ status, note: typed.trim().slice(0, 200) })
  }

  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <Button variant="outline" aria-label={`${t('Availability')}: ${words[status]}`} title={note || undefined}>
          <i className="availability-dot" data-availability={status} />
          {words[status]}
          <RiridaChevronDown size={14} />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuRadioGroup
          value={status}
          onValueChange={value => void save({ status: value as Availability, note })}
        >
          {AVAILABILITIES.map(each => (
            <DropdownMenuRadioItem key={each} value={each}>
              <i className="availability-dot" data-availability={each} />
              {words[each]}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
        <DropdownMenuSeparator />
        <DropdownMenuItem onSelect={() => void changeNote()}>
          <RiridaPencil size={16} />
          <bdi className="max-w-[240px] truncate">{note || t('Add a note')}</bdi>
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

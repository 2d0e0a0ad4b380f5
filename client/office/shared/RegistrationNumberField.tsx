import { useEffect, useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { organizationApi } from '#client/office/organizationApi.ts'
import { RegistrationAvailabilityNotice } from '#client/office/RegistrationAvailabilityNotice.tsx'
import { OfficialNumber } from '#client/office/shared/OfficialNumber.tsx'
import { useText } from '#client/office/shared/registrationCopy.ts'
import { useRegistrationAvailability } from '#client/office/shared/useRegistrationAvailability.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import {
  chosenSeries,
  type ChosenSeries,
  issuedNumber,
  type RegistrationSettings,
  seriesIdsOf,
} from '#common/office/registration.ts'

interface RegistrationNumberFieldProps {
  field: { id: string; registration?: RegistrationSettings }
  value: unknown
  /** Keeps the series that somebody chooses for what is not there yet. */
  onChange: (value: ChosenSeries | null) => unknown
  /** The task to which the field belongs, if that is there already. */
  taskId?: string
  workspaceId?: string | null
  readOnly?: boolean
}

/** The official number of a record, and until it has one the way to get it. */
export function RegistrationNumberField(props: RegistrationNumberFieldProps) {
  const { field, value, taskId } = props
  const t = useText()
  const issued = issuedNumber(value)
  if (issued)
    return <OfficialNumber title={t('Read-only official registration number')}>{issued.number}</OfficialNumber>
  return <Unnumbered key={`${taskId} ${field.id}`} {...props} />
}

const later = 'later'

function Unnumbered({ field, value, onChange, taskId, workspaceId, readOnly }: RegistrationNumberFieldProps) {
  const t = useText()
  const { mode = 'fixed', trigger = 'create', series_id = null } = field.registration ?? {}
  /** Null for who would rather choose later. */
  const [picked, setPicked] = useState<string | null>()
  const [found, setFound] = useState('')
  const request = useRequest('REGISTRATION', `${taskId} ${field.id}`)
  const [isRegistering, setIsRegistering] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  const availability = useRegistrationAvailability(workspaceId, !readOnly)
  const ids = seriesIdsOf(field.registration)
  const allowed = availability.series.filter(({ id }) => ids.includes(id))
  const isReady =
    availability.ready && (mode === 'fixed' ? allowed.some(({ id }) => id === series_id) : allowed.length > 0)
  const chosen = ids.find(id => id === chosenSeries(value)) // the field may have got another series since
  const series = picked === undefined ? (chosen ?? series_id) : picked
  const wanted = picked ?? series_id

  // A number that was given to the task in another way, such as one from before the register, counts too.
  useEffect(() => {
    if (!taskId || !wanted) return
    let isWanted = true
    organizationApi.readRegistration({ entity: 'Task', id: taskId }).then(
      ({ registrations }) => {
        const own = registrations.find(
          ({ seriesId, field_id }) => seriesId === wanted && [undefined, field.id].includes(field_id),
        )
        if (isWanted && own) setFound(own.number)
      },
      () => {}, // the field then shows what it knows
    )
    return () => {
      isWanted = false
    }
  }, [taskId, wanted, field.id])

  // Where there is nothing to choose, the number comes with the record by itself.
  const isChosenAlready = isReady && !readOnly && !taskId && mode === 'fixed' && !value
  useEffect(() => {
    if (isChosenAlready && series_id) onChange({ series_id })
  }, [isChosenAlready, series_id, onChange])

  if (found) return <OfficialNumber title={t('Read-only official registration number')}>{found}</OfficialNumber>
  if (readOnly) return

  function pick(id: string) {
    const next = id === later ? null : id
    setPicked(next)
    if (!taskId) onChange(next ? { series_id: next } : null)
  }

  async function register() {
    if (!taskId || !series || isRegistering) return
    setIsRegistering(true)
    setProblem(undefined)
    try {
      const about = { entity: 'Task', id: taskId } as const
      const { record_updated_at: expected_updated_at } = await organizationApi.readRegistration(about)
      const wish = { ...about, expected_updated_at, selections: { [field.id]: series } }
      const { record } = await request.send(organizationApi.registerRecord, wish)
      const issued = 'custom_fields_values' in record && issuedNumber(record.custom_fields_values?.[field.id])
      if (issued) setFound(issued.number)
      else toast({ title: t('Series choice saved') })
    } catch (error) {
      setProblem(error)
    }
    setIsRegistering(false)
  }

  return (
    <div className="custom-field-registration flex min-w-0 flex-col items-start gap-sm">
      {mode !== 'fixed' && (
        <Select
          value={series && allowed.some(({ id }) => id === series) ? series : later}
          onValueChange={pick}
          disabled={!isReady || isRegistering}
        >
          <SelectTrigger aria-label={t('Numbering series')}>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value={later}>{t('Choose series / complete later')}</SelectItem>
            {allowed.map(({ id, name, prefix }) => (
              <SelectItem key={id} value={id}>
                {joinFacts([name, prefix])}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      )}
      <p className="rd-hint m-0">
        {t('The official number is generated on registration and cannot be edited.')}
        {trigger === 'finalize' &&
          ` ${t('The number is issued only when the record is formally finalized.')} ${t('A task is final when it is done.')}`}
      </p>
      <RegistrationAvailabilityNotice
        availability={isReady || !availability.ready ? availability : { ...availability, code: 'SERIES_UNAVAILABLE' }}
      />
      {taskId && (
        <Button
          type="button"
          variant="outline"
          size="sm"
          busy={isRegistering}
          disabled={!isReady || !series}
          onClick={() => void register()}
        >
          {trigger === 'finalize' ? t('Save series choice') : t('Register number')}
        </Button>
      )}
      <ErrorNotice error={problem} />
    </div>
  )
}

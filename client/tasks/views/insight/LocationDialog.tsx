/*
 * Edits the address and the pin of one task. The fields start from the place that taskPlace reads
 * and stay plain text while somebody types; the two coordinates are read into a pin again on each
 * render. Saving passes the old place, the address and the pin through changedPlace to changeTask.
 */
import { useState } from 'react'
import { changeTask } from '#client/tasks/data.ts'
import { changedPlace } from '#client/tasks/views/insight/changedPlace.ts'
import { useText } from '#client/tasks/views/insight/copy.ts'
import { failAs } from '#client/ui/feedback/failAs.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { readCoordinates } from '#common/maps/locationText.ts'
import { taskPlace } from '#common/tasks/taskPlace.ts'

interface LocationDialogProps {
  task: RecordOf<'Task'>
  onClose: () => void
}

/** Moves a task on the map. */
export function LocationDialog({ task, onClose }: LocationDialogProps) {
  const t = useText()
  const place = taskPlace(task)
  const [address, setAddress] = useState(place.text)
  // Only a missing coordinate becomes an empty field, while 0 stays "0", as it is a real latitude.
  // The state takes its first value on mounting and does not follow a later change of the task.
  const [latitude, setLatitude] = useState(String(place.lat ?? ''))
  const [longitude, setLongitude] = useState(String(place.lng ?? ''))
  const pin = readCoordinates(latitude, longitude)
  // Both fields must be filled before they can count as wrong, so an address can be saved without
  // coordinates. With 95 and 51.3890 there is no pin, the alert appears and saving is blocked.
  const isWrong = !!latitude.trim() && !!longitude.trim() && !pin

  async function save() {
    await failAs(t('Location update failed'), () => changeTask(task, { location: changedPlace(place, address, pin) }))
    // Comes after the await, so that nobody reads of success while the change is still under way.
    toast({ title: t('Location saved'), description: t('The task location was updated.') })
  }
  return (
    <FormDialog
      title={t('Edit Location')}
      description={<bdi>{task.title}</bdi>}
      saveLabel={t('Save Location')}
      canSave={!isWrong}
      save={save}
      onClose={onClose}
    >
      <FormField label={t('Address')}>
        <Input
          placeholder={t('123 Main St, City')}
          value={address}
          onChange={event => setAddress(event.target.value)}
        />
      </FormField>
      <div className="grid grid-cols-2 gap-md">
        <FormField label={t('Latitude')}>
          <Input
            dir="ltr"
            inputMode="decimal"
            placeholder="35.6892"
            value={latitude}
            onChange={event => setLatitude(event.target.value)}
          />
        </FormField>
        <FormField label={t('Longitude')}>
          <Input
            dir="ltr"
            inputMode="decimal"
            placeholder="51.3890"
            value={longitude}
            onChange={event => setLongitude(event.target.value)}
          />
        </FormField>
      </div>
      {isWrong && (
        <p role="alert" className="text-danger">
          {t('Latitude goes from -90 to 90, and longitude from -180 to 180.')}
        </p>
      )}
    </FormDialog>
  )
}

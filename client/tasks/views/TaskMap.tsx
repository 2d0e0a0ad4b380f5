import type { ReactNode } from 'react'
import { useText } from '#client/tasks/views/copy.ts'
import { MapView } from '#client/ui/map/MapView.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { taskPlace } from '#common/tasks/taskPlace.ts'

type Task = RecordOf<'Task'>

function pinOf(task: Task) {
  const { lat, lng } = taskPlace(task)
  return lat === null || lng === null ? [] : { id: task.id, label: task.title, lat, lng }
}

const meanOf = (numbers: readonly number[]) => numbers.reduce((sum, number) => sum + number, 0) / numbers.length

interface TaskMapProps {
  tasks: readonly Task[]
  /** What opens over the pin of a task. */
  describe: (task: Task) => ReactNode
}

/** Tasks on a map, as far as the coordinates of their places are known. Without any there is no map. */
export function TaskMap({ tasks, describe }: TaskMapProps) {
  const t = useText()
  const pins = tasks.flatMap(pinOf)
  if (!pins.length) return null
  return (
    <MapView
      label={t('Map')}
      pins={pins}
      center={{ lat: meanOf(pins.map(({ lat }) => lat)), lng: meanOf(pins.map(({ lng }) => lng)) }}
      zoom={10}
      isInteractive
      describe={id => {
        const task = tasks.find(task => task.id === id)
        return task && describe(task)
      }}
    />
  )
}

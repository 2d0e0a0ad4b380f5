import { useRecords } from '#client/core/data/useRecords.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectLabel,
  SelectTrigger,
  SelectValue,
} from '#client/ui/kit/Select.tsx'

/** All pipelines into whose stages a deal can come, and the one in which it stands. */
export function useStages(stage_id?: string | null) {
  const from = useRecords('CrmPipeline', { sort: 'created_date' })
  const pipelines = from.records.filter(({ archived, stages }) => !archived || stages.some(({ id }) => id === stage_id))
  const stages = pipelines.flatMap(({ stages }) => stages)
  return { pipelines, stages, stage: stages.find(({ id }) => id === stage_id), from }
}

interface StageFieldProps {
  label: string
  value: string
  onChange: (id: string) => void
}

/** Where a deal stands. */
export function StageField({ label, value, onChange }: StageFieldProps) {
  const { pipelines, stage } = useStages(value)
  const pipeline = pipelines.length > 1 && pipelines.find(({ stages }) => stages.includes(stage!))
  return (
    <FormField label={label}>
      <Select value={value} onValueChange={onChange}>
        <SelectTrigger>
          <SelectValue>
            {pipeline ? (
              <>
                <bdi>{pipeline.name}</bdi> · <bdi>{stage!.name}</bdi>
              </>
            ) : undefined}
          </SelectValue>
        </SelectTrigger>
        <SelectContent>
          {pipelines.map(({ id, name, stages }) => (
            <SelectGroup key={id}>
              {pipelines.length > 1 && <SelectLabel>{name}</SelectLabel>}
              {stages.map(stage => (
                <SelectItem key={stage.id} value={stage.id}>
                  <bdi>{stage.name}</bdi>
                </SelectItem>
              ))}
            </SelectGroup>
          ))}
        </SelectContent>
      </Select>
    </FormField>
  )
}

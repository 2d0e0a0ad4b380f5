import { useState } from 'react'
import { drawLarge } from '#client/dashboards/charts/DashboardCharts.tsx'
import { type SourceChartSpec, useChartSources } from '#client/dashboards/pins/chartSources.ts'
import { useText } from '#client/dashboards/pins/copy.ts'
import { SourceChart } from '#client/dashboards/pins/SourceChart.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

export interface SourceChartToChoose {
  initial: SourceChartSpec
  saveLabel: string
  onChoose: (chart: SourceChartSpec) => void
}

/** Builds a chart of another application's records, and shows it before it is there. */
export default function SourceChartChoice(props: SourceChartToChoose & { onClose: () => void }) {
  const { initial, saveLabel, onChoose, onClose } = props
  const t = useText()
  const { sources, say, titleOf } = useChartSources()
  const offered = sources.find(({ source }) => source === initial.source)
  const [measure, setMeasure] = useState(initial.measure ?? Object.keys(offered?.measures ?? {})[0] ?? '')
  const groups = offered?.measures[measure]?.groups ?? []
  const [wanted, setGroup] = useState(initial.group)
  const [display, setDisplay] = useState(initial.display ?? 'bars')
  const [name, setName] = useState(initial.name ?? '')
  const group = groups.find(each => each === wanted) ?? groups[0]
  const chart = { source: initial.source, measure, group, display, ...(name.trim() && { name: name.trim() }) }
  return (
    <FormDialog
      title={say(offered?.name)}
      saveLabel={saveLabel}
      save={() => {
        onChoose(chart)
      }}
      onClose={onClose}
      className="md:w-[560px]"
    >
      {Object.keys(offered?.measures ?? {}).length > 1 && (
        <ChoiceField
          label={t('Measure')}
          value={measure}
          onChange={setMeasure}
          options={Object.entries(offered!.measures).map(([key, each]) => [key, say(each.name)])}
        />
      )}
      <ChoiceField
        label={t('Group by')}
        value={group ?? ''}
        onChange={setGroup}
        options={groups.map(key => [key, say(offered?.groups[key])])}
      />
      <ChoiceField
        label={t('Show as')}
        value={display}
        onChange={setDisplay}
        options={[
          ['bars', t('Bars')],
          ['ring', t('Ring')],
        ]}
      />
      <FormField label={t('Name')}>
        <Input
          dir="auto"
          maxLength={80}
          placeholder={titleOf({ ...chart, name: '' })}
          value={name}
          onChange={event => setName(event.target.value)}
        />
      </FormField>
      <div inert className="min-h-[240px]">
        <SourceChart chart={chart} draw={drawLarge} />
      </div>
    </FormDialog>
  )
}

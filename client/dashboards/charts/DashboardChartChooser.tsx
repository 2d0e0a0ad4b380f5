import '#client/dashboards/work/dashboard.css'
import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import BuiltChart from '#client/dashboards/charts/BuiltChart.tsx'
import { type ChartKind, chartKinds, defaultChart, planningKinds } from '#client/dashboards/charts/chartKinds.ts'
import { useChartNames } from '#client/dashboards/charts/chartNames.ts'
import type { ChosenChart } from '#client/dashboards/charts/chartSelection.ts'
import { drawLarge } from '#client/dashboards/charts/DashboardCharts.tsx'
import LibraryChart from '#client/dashboards/charts/LibraryChart.tsx'
import { PlannedChart } from '#client/dashboards/charts/PlannedChart.tsx'
import { useText } from '#client/dashboards/work/copy.ts'
import { hasNumbers } from '#client/dashboards/work/dashboardRows.ts'
import { type Figures, FiguresContext } from '#client/dashboards/work/FiguresContext.ts'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { RiridaAi } from '#client/ui/icons/RiridaAi.ts'
import { RiridaBarChart } from '#client/ui/icons/RiridaBarChart.ts'
import { RiridaPieChart } from '#client/ui/icons/RiridaPieChart.ts'
import { RiridaRows } from '#client/ui/icons/RiridaRows.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogDescription, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { ChartGroup, ChartMeasure, DashboardChartSpec } from '#common/dashboards/figures/dashboardTaskChart.ts'
import { planningLabelFor } from '#common/planning/planningLabels.ts'

type Display = NonNullable<DashboardChartSpec['display']>

interface DashboardChartChooserProps {
  figures: Figures
  /** Those that stand there already. */
  selected: readonly string[]
  /** One that somebody changes. */
  initial?: ChosenChart
  /** What its button says. */
  saveLabel?: string
  onAdd: (chart: ChosenChart) => void
  onClose: () => void
}

/** Builds a chart out of tasks, or takes one that is ready: what to count on one side, what comes of it on the other. */
export default function DashboardChartChooser(props: DashboardChartChooserProps) {
  const { figures, selected, initial, saveLabel, onAdd, onClose } = props
  const t = useText()
  const { measures, groups, titleOf, aboutOf } = useChartNames()
  const say = planningLabelFor(useLanguage().language)
  const built = typeof initial === 'object' ? initial : undefined
  const [mode, setMode] = useState<'build' | 'library'>(initial && !built ? 'library' : 'build')
  const [measure, setMeasure] = useState<ChartMeasure>(built?.measure ?? 'all')
  const [group, setGroup] = useState<ChartGroup>(built?.group ?? 'status')
  const [wanted, setDisplay] = useState<Display>(built?.display ?? 'auto')
  const [name, setName] = useState(built?.name ?? '')
  const [picked, setPicked] = useState(typeof initial === 'string' ? initial : undefined)

  const displays: { value: Display; label: string; icon: typeof RiridaAi; isOffered?: boolean }[] = [
    { value: 'auto', label: t('Automatic'), icon: RiridaAi },
    { value: 'bars', label: t('Horizontal bars'), icon: RiridaRows },
    { value: 'columns', label: t('Columns'), icon: RiridaBarChart },
    { value: 'ring', label: t('Ring'), icon: RiridaPieChart, isOffered: measure !== 'completion-rate' },
    { value: 'trend', label: t('Trend'), icon: RiridaActivity, isOffered: group === 'month' },
  ]
  const offeredDisplays = displays.filter(({ isOffered = true }) => isOffered)
  const display = offeredDisplays.some(({ value }) => value === wanted) ? wanted : 'auto'
  const spec: DashboardChartSpec = { id: 'custom-', name: name.trim(), measure, group, display }

  const counted = chartKinds.filter(({ isWide }) => !isWide || figures.isWide)
  const offered = [
    ...counted.map(kind => ({ ...kind, title: t(kind.title), about: t(kind.about), draw: () => drawn(kind) })),
    ...planningKinds.map(kind => ({
      ...kind,
      title: say(kind.planning),
      about: say('planning'),
      draw: () => <PlannedChart kind={kind} />,
    })),
  ].filter(({ id }) => id !== defaultChart(figures.isWide) && !selected.includes(id))
  const chosen =
    offered.find(({ id }) => id === picked) ??
    offered.find(kind => 'set' in kind && hasNumbers(figures.rows[kind.set], kind.series)) ??
    offered[0]
  const isBuilding = mode === 'build'

  function add() {
    const chart = isBuilding ? { ...spec, id: built?.id ?? `custom-${crypto.randomUUID()}` } : chosen?.id
    if (chart) onAdd(chart)
    onClose()
  }

  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent className="dash-chooser">
        <form
          onSubmit={event => {
            event.preventDefault()
            add()
          }}
        >
          <div className="dash-chooser-choices">
            <DialogTitle>{t('Create chart')}</DialogTitle>
            <SegmentedControl
              size="sm"
              ariaLabel={t('Create chart')}
              value={mode}
              onValueChange={setMode}
              options={[
                { value: 'build', label: t('From task data') },
                { value: 'library', label: t('Chart library') },
              ]}
            />
            {isBuilding ? (
              <>
                <Choice label={t('Measure')} value={measure} names={measures} onChange={setMeasure} />
                <Choice label={t('Group by')} value={group} names={groups} onChange={setGroup} />
                <Options
                  label={t('Chart style')}
                  value={display}
                  options={offeredDisplays}
                  onChange={setDisplay}
                  isPaired
                />
                <FormField label={t('Chart name')}>
                  <Input
                    dir="auto"
                    maxLength={80}
                    placeholder={titleOf({ ...spec, name: '' })}
                    value={name}
                    onChange={event => setName(event.target.value)}
                  />
                </FormField>
              </>
            ) : chosen ? (
              <Options
                label={t('What do you want to measure?')}
                value={chosen.id}
                options={offered.map(({ id, title, icon }) => ({ value: id, label: title, icon }))}
                onChange={setPicked}
              />
            ) : (
              <p>{t('All library charts are on your dashboard.')}</p>
            )}
          </div>
          <div className="dash-chooser-preview">
            <header>
              <h2>
                <bdi>{isBuilding ? titleOf(spec) : chosen?.title}</bdi>
              </h2>
              <DialogDescription>{isBuilding ? aboutOf(spec) : chosen?.about}</DialogDescription>
            </header>
            {/* Its parts would lead away from here. */}
            <div inert>
              <FiguresContext value={figures}>
                {isBuilding ? <BuiltChart spec={spec} draw={drawLarge} /> : chosen?.draw()}
              </FiguresContext>
            </div>
            <footer>
              <Button type="button" variant="ghost" onClick={onClose}>
                {t('Cancel')}
              </Button>
              <Button type="submit" disabled={!isBuilding && !chosen}>
                {saveLabel ?? t('Add to dashboard')}
              </Button>
            </footer>
          </div>
        </form>
      </DialogContent>
    </Dialog>
  )
}

const drawn = (kind: ChartKind) => <LibraryChart kind={kind} draw={drawLarge} />

interface ChoiceProps<Value extends string> {
  label: string
  value: Value
  names: Record<Value, string>
  onChange: (value: Value) => void
}

const Choice = <Value extends string>({ label, value, names, onChange }: ChoiceProps<Value>) => (
  <FormField label={label}>
    <Select value={value} onValueChange={next => onChange(next as Value)}>
      <SelectTrigger>
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {Object.entries<string>(names).map(([key, name]) => (
          <SelectItem key={key} value={key}>
            {name}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  </FormField>
)

interface OptionsProps<Value extends string> {
  label: string
  value: Value
  options: readonly { value: Value; label: string; icon: typeof RiridaAi }[]
  onChange: (value: Value) => void
  isPaired?: boolean
}

const Options = <Value extends string>({ label, value, options, onChange, isPaired }: OptionsProps<Value>) => (
  <fieldset className="dash-options" data-paired={isPaired}>
    <legend className="rd-label">{label}</legend>
    <div>
      {options.map(({ value: own, label: name, icon: Icon }) => (
        <label key={own}>
          <input type="radio" name={label} checked={own === value} onChange={() => onChange(own)} />
          <Icon size={16} aria-hidden />
          <span>{name}</span>
        </label>
      ))}
    </div>
  </fieldset>
)

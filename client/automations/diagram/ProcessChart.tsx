import '#client/automations/diagram/Diagram.css'
import type { CSSProperties, Ref } from 'react'
import type { Drawing, Point } from '#client/automations/diagram/layoutProcess.ts'
import type { Choice, ProcessNode } from '#client/automations/diagram/processGraph.ts'
import { activateOnKey } from '#client/ui/charts/activateOnKey.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { directionOf, type Language } from '#common/core/text/language.ts'

const LINE_HEIGHT = 20

function Shape({ kind, width: w, height: h }: ProcessNode) {
  switch (kind) {
    case 'decision':
    case 'approval':
      return <path d={`M${w / 2} 0L${w} ${h / 2}L${w / 2} ${h}L0 ${h / 2}Z`} />
    case 'form':
      return <path d={`M16 0H${w}L${w - 16} ${h}H0Z`} />
    case 'join':
      return <circle cx={w / 2} cy={h / 2} r={w / 2} />
    default:
      return <rect width={w} height={h} rx={kind === 'terminal' ? h / 2 : 2} />
  }
}

const wayThrough = ([first, ...rest]: Point[]) =>
  first ? `M${first.x} ${first.y}${rest.map(({ x, y }) => `L${x} ${y}`).join('')}` : ''

const tipAt = (end: Point | undefined) =>
  end && `M${end.x - 4} ${end.y - 6}L${end.x} ${end.y}L${end.x + 4} ${end.y - 6}`

interface ProcessChartProps {
  drawing: Drawing
  label: string
  language: Language
  /** What is passed with the amount that somebody tries. */
  passed: ReadonlySet<string>
  selected?: string
  onSelect: (node: ProcessNode) => void
  /** Whoever tries an amount also decides what those who approve say. */
  onChoose: (node: string, choice: Choice) => void
  ref?: Ref<SVGSVGElement>
}

/** A process as it is drawn: what is passed stands out, and the rest steps back. */
export function ProcessChart(props: ProcessChartProps) {
  const { drawing, label, language, passed, selected, onSelect, onChoose, ref } = props
  const { width, height, nodes, edges } = drawing
  const joins = new Set(nodes.flatMap(({ id, kind }) => (kind === 'join' ? [id] : [])))
  const isOn = (id: string) => passed.has(id) && 'is-on'
  return (
    <svg
      ref={ref}
      className={classNames('rd-process', passed.size > 0 && 'is-traced')}
      viewBox={`0 0 ${width} ${height}`}
      width={width}
      height={height}
      direction={directionOf(language)}
      style={{ '--height': `${height}px` } as CSSProperties}
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a drawing holds no HTML
      role="group"
      aria-label={label}
    >
      {[...edges]
        .sort((one, other) => Number(passed.has(one.id)) - Number(passed.has(other.id)))
        .map(({ id, to, points }) => (
          <g key={id} className={classNames('rd-process-way', isOn(id))}>
            <path d={wayThrough(points)} />
            {!joins.has(to) && <path d={tipAt(points.at(-1))} />}
          </g>
        ))}
      {nodes.map(node => {
        const { id, kind, lines, detailLines, detail, x, y, width, height } = node
        const select = () => onSelect(node)
        const place = { className: classNames('rd-process-node', isOn(id), id === selected && 'is-selected') }
        if (kind === 'join')
          return (
            <g key={id} {...place} transform={`translate(${x} ${y})`}>
              <Shape {...node} />
            </g>
          )
        const all = [...lines, ...detailLines]
        const top = height / 2 - ((all.length - 1) * LINE_HEIGHT) / 2
        return (
          <g
            key={id}
            {...place}
            transform={`translate(${x} ${y})`}
            // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a drawing holds no HTML
            role="button"
            tabIndex={0}
            aria-pressed={id === selected}
            aria-label={[lines.join(' '), detail].filter(Boolean).join(', ')}
            onClick={select}
            onKeyDown={event => activateOnKey(event, select)}
          >
            <Shape {...node} />
            {all.map((line, at) => (
              // oxlint-disable-next-line react/no-array-index-key -- lines have nothing else
              <text
                key={at}
                className={classNames(at >= lines.length && 'is-detail')}
                x={width / 2}
                y={top + at * LINE_HEIGHT}
              >
                {line}
              </text>
            ))}
          </g>
        )
      })}
      {edges.map(({ id, from, choice, label, labelAt }) => {
        if (!labelAt) return
        const canBeChosen = passed.has(from) && (choice === 'approve' || choice === 'reject')
        const choose = () => onChoose(from, choice!)
        return (
          <text
            key={id}
            className={classNames('rd-process-choice', isOn(id))}
            x={labelAt.x + labelAt.width / 2}
            y={labelAt.y + labelAt.height / 2}
            {...(canBeChosen && {
              role: 'button',
              tabIndex: 0,
              'aria-pressed': passed.has(id),
              onClick: choose,
              onKeyDown: event => activateOnKey(event, choose),
            })}
          >
            {label}
          </text>
        )
      })}
    </svg>
  )
}

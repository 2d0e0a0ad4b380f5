import { InteractionModePicker } from '#client/interactions/terms/InteractionModePicker.tsx'
import { useTermsText } from '#client/interactions/terms/useTermsText.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import type { WorkspaceSummary } from '#common/interactions/places.ts'
import { type InteractionTerms, toFullTerms } from '#common/interactions/terms.ts'

interface TermsEditorProps {
  terms: InteractionTerms
  onChange: (terms: InteractionTerms) => void
  workspaces: readonly WorkspaceSummary[]
}

/** In a full connection nothing but the mode and the storage is left to decide. */
export function TermsEditor({ terms, onChange, workspaces }: TermsEditorProps) {
  const { labels, handoffModes, channelModes, valueOf } = useTermsText(workspaces)
  const change = (patch: Partial<InteractionTerms>) => onChange({ ...terms, ...patch })
  const labelOf = (wanted: keyof InteractionTerms) => labels.find(([key]) => key === wanted)![1]
  const switches = labels.filter(([key]) => typeof toFullTerms(terms)[key] === 'boolean' && key !== 'fullInteraction')
  const choices = [
    ['taskHandoffMode', handoffModes],
    ['channelMode', channelModes],
    [
      'assigneeVisibility',
      Object.fromEntries(
        (['PRIVATE', 'EXPOSED'] as const).map(each => [
          each,
          valueOf('assigneeVisibility', { ...terms, assigneeVisibility: each }),
        ]),
      ),
    ],
  ] as const
  const limits = [...new Set([1, 5, 20, 100].map(gigabytes => gigabytes * 1e9).concat(terms.storageLimitBytes))]
  return (
    <div className="grid gap-lg">
      <InteractionModePicker terms={terms} onChange={onChange} />
      <ChoiceField
        label={labelOf('storageLimitBytes')}
        value={String(terms.storageLimitBytes)}
        onChange={value => change({ storageLimitBytes: Number(value) })}
        options={limits
          .toSorted((one, other) => one - other)
          .map(bytes => [String(bytes), valueOf('storageLimitBytes', { ...terms, storageLimitBytes: bytes })])}
      />
      {!terms.fullInteraction && (
        <>
          {choices.map(([key, options]) => (
            <ChoiceField
              key={key}
              label={labelOf(key)}
              value={terms[key] ?? 'PRIVATE'}
              onChange={value => change({ [key]: value })}
              options={Object.entries(options)}
            />
          ))}
          <div className="grid gap-xs md:grid-cols-2">
            {switches.map(([key, label]) => (
              <Checkbox key={key} checked={terms[key] === true} onCheckedChange={isOn => change({ [key]: isOn })}>
                {label}
              </Checkbox>
            ))}
          </div>
        </>
      )}
    </div>
  )
}

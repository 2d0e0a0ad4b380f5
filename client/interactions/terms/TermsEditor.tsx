import { InteractionModePicker } from '#client/interactions/terms/InteractionModePicker.tsx'
import { useTermsText } from '#client/interactions/terms/useTermsText.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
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
      <FormField label={labelOf('storageLimitBytes')}>
        <Select
          value={String(terms.storageLimitBytes)}
          onValueChange={value => change({ storageLimitBytes: Number(value) })}
        >
          <SelectTrigger>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            {limits
              .toSorted((one, other) => one - other)
              .map(bytes => (
                <SelectItem key={bytes} value={String(bytes)}>
                  {valueOf('storageLimitBytes', { ...terms, storageLimitBytes: bytes })}
                </SelectItem>
              ))}
          </SelectContent>
        </Select>
      </FormField>
      {!terms.fullInteraction && (
        <>
          {choices.map(([key, options]) => (
            <FormField key={key} label={labelOf(key)}>
              <Select value={terms[key] ?? 'PRIVATE'} onValueChange={value => change({ [key]: value })}>
                <SelectTrigger>
                  <SelectValue />
                </SelectTrigger>
                <SelectContent>
                  {Object.entries(options).map(([value, label]) => (
                    <SelectItem key={value} value={value}>
                      {label}
                    </SelectItem>
                  ))}
                </SelectContent>
              </Select>
            </FormField>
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

import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/crm/accounting/copy.ts'
import { bindingChoices, takeAccount } from '#client/crm/accounting/data.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface OdooAccountFieldProps {
  connection_id: string
  /** Gets the id of the account as it is known here from now on. */
  onChange: (id: string) => void
}

/** A customer as Odoo knows them, found there by their name. */
export function OdooAccountField({ connection_id, onChange }: OdooAccountFieldProps) {
  const t = useText()
  const { text, isOpen, close, select } = useFinding()
  const [chosen, setChosen] = useState<string>()
  const [problem, setProblem] = useState<unknown>()
  const found = useAnswer(
    async () => (isOpen ? bindingChoices({ connection_id, q: text }) : []),
    undefined,
    `${connection_id} ${isOpen} ${text}`,
  )
  async function choose({ externalId, label }: { externalId: string; label: string }) {
    close()
    setProblem(undefined)
    setChosen(label)
    onChange('')
    await takeAccount({ connection_id, externalId }).then(({ resource_id }) => onChange(resource_id), setProblem)
  }
  return (
    <>
      <FoundSelect
        {...select}
        from={found}
        label={t('Customer account')}
        chosen={chosen}
        placeholder={t('Find a customer at Odoo')}
        words={{ search: t('Find a customer at Odoo'), none: t('Odoo knows no such customer.') }}
      >
        <CommandGroup>
          {found.answer?.map(each => (
            <CommandItem key={each.externalId} value={each.externalId} onSelect={() => void choose(each)}>
              <bdi className="truncate">{each.label}</bdi>
            </CommandItem>
          ))}
        </CommandGroup>
      </FoundSelect>
      {!!problem && <Notice tone="danger">{localizeUiError(problem)}</Notice>}
    </>
  )
}

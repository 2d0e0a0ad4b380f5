/*
 * Lets a person add, name, fill in, reorder and remove the extra fields of a vault item. It keeps
 * no state of its own: the list comes in as `fields`, and an edit builds a new list and hands it
 * to `onChange`. What is typed shows up only once the parent passes that new list back in.
 * Changing, adding and moving have small helpers, while removing is done at its button.
 */
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { RiridaArrowUp } from '#client/ui/icons/RiridaArrowUp.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { useText } from '#client/vault/items/copy.ts'
import { useText as useFieldText } from '#client/vault/items/fields/copy.ts'
import { VaultCustomFieldInput } from '#client/vault/items/fields/VaultCustomFieldInput.tsx'
import {
  emptyCustomFieldValue,
  needsOptions,
  offeredKinds,
  vaultKindLabel,
} from '#client/vault/items/fields/vaultFieldKinds.ts'
import { VaultFieldTypeIcon } from '#client/vault/items/fields/VaultFieldTypeIcon.tsx'
import type { VaultCustomField } from '#client/vault/items/itemForm.ts'

interface CustomFieldsEditorProps {
  /**
   * The order of this array is the order on the screen, and a field is addressed by its position
   * in it.
   */
  fields: VaultCustomField[]
  /**
   * Gets the whole new list, not just the field that changed. The old array is left as it was.
   */
  onChange: (fields: VaultCustomField[]) => void
}

/** What an item says beyond the fields of its type. */
export function CustomFieldsEditor({ fields, onChange }: CustomFieldsEditorProps) {
  const t = useText()
  const nameOf = useFieldText()
  // Lays the changed properties over a copy of the field, so { label: 'PIN' } keeps its type,
  // value and options. `with` throws for a position outside the list, so `at` has to come from the
  // current rendering.
  const change = (at: number, next: Partial<VaultCustomField>) => onChange(fields.with(at, { ...fields[at]!, ...next }))
  // The label starts empty, and the name of the kind stands in for it until somebody types one.
  // The value has to suit the kind, so it comes from emptyCustomFieldValue.
  const add = (type: string) => onChange([...fields, { type, label: '', value: emptyCustomFieldValue(type) }])
  // Takes the field out first and then puts it back, so the target counts in the shortened list.
  // With [a, b, c], move(0, 1) gives [b, c] and then [b, a, c]. A target of -1 would count from
  // the end and land before the last field, which is why "Move up" is disabled in the first row,
  // as "Move down" is in the last.
  const move = (at: number, by: number) => onChange(fields.toSpliced(at, 1).toSpliced(at + by, 0, fields[at]!))

  return (
    <div className="vault-added is-wide">
      {fields.map((field, at) => {
        // Options may be an array or one string. An array is joined with line breaks for the text
        // area, and what is typed there goes back as one string, so half-written and empty lines
        // survive while typing.
        const { type, label, options = '' } = field
        // Names the field for its input and its remove button, also while it has no label.
        const called = label || vaultKindLabel(type, nameOf)
        // The key is the position and not the label: a key that changed with each typed letter
        // would rebuild the row and take the focus from its input.
        return (
          <div key={at}>
            <div className="vault-added-head">
              <VaultFieldTypeIcon type={type} />
              <Input
                aria-label={t('Name of the field')}
                placeholder={vaultKindLabel(type, nameOf)}
                autoComplete="off"
                value={label}
                onChange={event => change(at, { label: event.target.value })}
              />
              <RiridaIconButton label={t('Move up')} disabled={!at} onClick={() => move(at, -1)}>
                <RiridaArrowUp size={14} />
              </RiridaIconButton>
              <RiridaIconButton label={t('Move down')} disabled={at === fields.length - 1} onClick={() => move(at, 1)}>
                <RiridaArrowDown size={14} />
              </RiridaIconButton>
              <RiridaIconButton label={nameOf('Remove {0}', called)} onClick={() => onChange(fields.toSpliced(at, 1))}>
                <RiridaClose size={14} />
              </RiridaIconButton>
            </div>
            {needsOptions(type) && (
              <Textarea
                aria-label={t('Options')}
                placeholder={t('One option a line')}
                rows={2}
                value={Array.isArray(options) ? options.join('\n') : options}
                onChange={event => change(at, { options: event.target.value })}
              />
            )}
            <VaultCustomFieldInput field={field} name={called} onChange={value => change(at, { value })} />
          </div>
        )
      })}
      <DropdownMenu>
        <DropdownMenuTrigger>
          <Button type="button" variant="ghost">
            <RiridaPlus size={16} />
            {t('Add field')}
          </Button>
        </DropdownMenuTrigger>
        <DropdownMenuContent className="vault-kinds">
          {offeredKinds.map(type => (
            <DropdownMenuItem key={type} onSelect={() => add(type)}>
              <VaultFieldTypeIcon type={type} size={16} />
              {vaultKindLabel(type, nameOf)}
            </DropdownMenuItem>
          ))}
        </DropdownMenuContent>
      </DropdownMenu>
    </div>
  )
}

import { useText } from '#client/crm/properties/copy.ts'
import type { PropertyPartProps } from '#client/crm/properties/editor/PropertyEditor.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import type { CatalogRole } from '#common/crm/properties/records.ts'

/** What each is for goes with one type. */
const typeOf = { ATTRIBUTE: 'text', CATEGORY: 'dropdown', IMAGE: 'files' } as const

/** What a property of products is for. Once it is in use, that stays. */
export function ProductRoleFields({ form, change, isFixed }: PropertyPartProps & { isFixed: boolean }) {
  const t = useText()
  const role: CatalogRole = form.catalogRole ?? 'ATTRIBUTE'
  const names = { ATTRIBUTE: t('Attribute'), CATEGORY: t('Category'), IMAGE: t('Original file image') }
  return (
    <fieldset disabled={isFixed}>
      <ChoiceField
        label={t('Product property role')}
        value={role}
        onChange={catalogRole =>
          change({ catalogRole, type: typeOf[catalogRole], options: [], categoryParents: null, defaultValue: null })
        }
        options={(['ATTRIBUTE', 'CATEGORY', 'IMAGE'] as const).map(each => [each, names[each]])}
        hint={
          role === 'IMAGE'
            ? t(
                'Choose an original Task attachment in static PNG, JPEG or WebP format (up to 7 MiB and 16 megapixels). Task and file permissions remain in force; this does not create another file store.',
              )
            : undefined
        }
      />
    </fieldset>
  )
}

import type { ConditionMember } from '#common/automations/model/rule.ts'
import type { Definition, VersionedDefinition, VersionOf } from '#common/crm/configuration/definitions.ts'
import type {} from '#common/crm/products/records.ts'
import type { PropertyTypeKey } from '#common/crm/properties/propertyTypes.ts'
import type { FormulaExpression } from '#common/fields/formula.ts'

/** What can have properties, beside the entries of custom objects. A record is a lead, a deal, a ticket or a quotation. */
export const PROPERTY_TARGETS = ['CUSTOMER', 'RECORD', 'PRODUCT'] as const
/** One of these, or the id of a custom object. */
export type PropertyTarget = (typeof PROPERTY_TARGETS)[number] | (string & {})

/** The records that hold values of properties. */
export const PROPERTY_KINDS = ['CrmCustomer', 'CrmRecord', 'CrmProduct', 'CrmEntry'] as const
export type PropertyKind = (typeof PROPERTY_KINDS)[number]

/** Who sees it: everybody who sees the record, or only its owner and those who configure the CRM. */
export const PROPERTY_VISIBILITIES = ['SHARED', 'OWNER'] as const

/** What a property of a product is for. It stays as it was made. */
export const CATALOG_ROLES = ['ATTRIBUTE', 'CATEGORY', 'IMAGE'] as const
export type CatalogRole = (typeof CATALOG_ROLES)[number]

/** What numbers fit. None is rounded: one that does not fit is refused. */
export interface NumberPolicy {
  decimalPlaces: number
  minimum?: number
  maximum?: number
}

/** What a property says. Its English name stands in the definition. */
export interface PropertySchema {
  labelFa?: string
  type: PropertyTypeKey
  target: PropertyTarget
  visibility: (typeof PROPERTY_VISIBILITIES)[number]
  /** Nobody clears it. */
  required?: boolean
  /** What people choose from. For a category, these are the categories. */
  options?: string[]
  catalogRole?: CatalogRole | null
  /** The parent of each category that has one. */
  categoryParents?: Record<string, string> | null
  /** Quotations can show it. */
  commercialOutput?: boolean
  numberPolicy?: NumberPolicy | null
  /** It is suggested where there was never a value, and saved only by whoever takes it. */
  defaultValue?: unknown
  formula?: FormulaExpression | null
  /** It shows only where this is so. */
  visibleWhen?: ConditionMember | null
}

declare module '#common/core/records.ts' {
  interface Records {
    /** A field that a workspace has thought of itself. */
    CrmProperty: VersionedDefinition & {
      /** What was published last. */
      current: PropertySchema | null
    }
    CrmPropertyVersion: VersionOf<PropertySchema>
    /** What a customer, a record, a product or an entry holds there. Nobody reads these as they are: `readOwnValues` does. */
    CrmPropertyValue: {
      target_kind: PropertyKind
      target_id: string
      property_id: string
      /** That of the property by which it was checked. */
      version: number
      /** Null if somebody has cleared it. */
      value: unknown
      /** By these it is found: see `marksOf`. */
      marks: string[]
      /** The profile from which it has come along into this customer. */
      brought_by?: string | null
    }
    /** What a workspace looks after beside customers, such as its machines. */
    CrmObject: Definition & { labelFa?: string }
    /** One of them. */
    CrmEntry: { object_id: string; name: string; archived_at?: string | null }
  }
}

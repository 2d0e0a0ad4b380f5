declare module '#common/core/records.ts' {
  interface Records {
    Role: {
      name: string
      /** The template that it was made from. What kind of people have the role is told by it alone, never by the name. */
      preset?: string
      color?: string
      description?: string
      /** A list of granted keys, or yes and no for each. */
      permissions: string[] | Record<string, boolean>
      /** From which fields of the CRM it keeps people: see `fieldPermission`. The screens of roles know nothing of it. */
      field_permissions?: Record<string, false>
      /** New people get it if nobody chooses another. One role of a workspace is the default. */
      is_default?: boolean
    }
  }
}
export {}

interface Post {
  /** The key of the business role, such as HR. */
  role_key: string
  /** One post for the whole workspace, or one for each team. */
  scope_type: 'WORKSPACE' | 'TEAM'
}

declare module '#common/core/records.ts' {
  interface Records {
    /**
     * A business role that the workspace has made, or one that came with it and was changed: `businessRolesOf` has them all. What
     * people may do is another matter, which their `Role` says.
     */
    BusinessRoleDefinition: Post & {
      name: string
      name_fa?: string
      description?: string
      description_fa?: string
      color: string
    }
    /**
     * Somebody holds a post. Who leads a team stands in the team, and who heads Systems and Procedures in the organization:
     * `appointmentsOf` has them all.
     */
    BusinessRoleAssignment: Post & {
      /** The team, or an empty text. */
      scope_id: string
      user_email: string
      source?: string
    }
  }
}
export {}

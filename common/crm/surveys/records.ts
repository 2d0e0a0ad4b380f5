declare module '#common/core/records.ts' {
  interface Records {
    /** Asks one account of a customer how content they are. They answer once, on their own page. */
    CrmSurvey: {
      record_id: string
      form_id: string
      /** What the form was called then. */
      title: string
      /** The `FormAssignment` that asks for it. */
      assignment_id: string
      /** Who is asked: their `PortalPrincipal`, and what that was called. */
      principal_id: string
      name: string
      expires_at: string
      /** The `FormResponse`, once there is one. */
      response_id?: string | null
    }
  }
}
declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    /** `name`: what the survey is called. `rating`: of five stars, if they have given any. */
    SURVEY_ANSWERED: { from: string; name: string; rating?: number }
  }
}
export {}

import type { Queries } from '#server/core/database/database.ts'

interface Naming {
  kind: 'Form' | 'FormVersion'
  id: string
  form_id: string
}

/** The forms of a workspace, and the versions of these, that ask somebody to approve an answer or to fill in a field. `ids`: of these. */
export const findNaming = ({ query }: Queries, workspace: string, email: string, ids?: string[]) =>
  query<Naming>(
    `select kind, id, coalesce(doc->>'form_id', id) form_id from record
    where home = $1 and kind in ('Form', 'FormVersion') and (
      doc #> '{schema_json,settings,workflow,approvers}' ? $2 or jsonb_path_exists(
        doc, '$.schema_json.pages[*].elements[*] ? (@.assigneeEmail == $email)', jsonb_build_object('email', $2::text)
      )
    ) and ($3::text[] is null or id = any($3))`,
    [workspace, email, ids ?? null],
  )

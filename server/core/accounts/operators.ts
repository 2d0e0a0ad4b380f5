import type { Queries } from '#server/core/database/database.ts'

/** Everybody who has been given something to do for the platform. */
export const listOperators = ({ query }: Queries) =>
  query<{ id: string; email: string; full_name: string; avatar_url: string; role: string; isAwaited: boolean }>(
    `select id, email, coalesce(doc->>'full_name', '') full_name, coalesce(doc->>'avatar_url', '') avatar_url,
      doc->>'operator_role' role, not coalesce(doc->'email_verified' = 'true', false) "isAwaited"
    from account where coalesce(doc->>'operator_role', '') <> '' order by lower(coalesce(doc->>'full_name', email))`,
  )

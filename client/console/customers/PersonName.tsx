/** What somebody is called, and their address where that says more. */
export const PersonName = ({ name, email }: { name?: string; email: string }) => (
  <span className="block py-xs">
    <bdi className="block font-medium">{name || email}</bdi>
    {name && (
      <bdi dir="ltr" className="font-normal block text-muted">
        {email}
      </bdi>
    )}
  </span>
)

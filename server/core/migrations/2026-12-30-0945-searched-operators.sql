-- What operators have done is found by their address too.
update record set doc = doc || jsonb_build_object('actor_email', author),
  words = concat(words, ' ', trim(regexp_replace(lower(author), '[^[:alnum:]]+', ' ', 'g')), ' ')
where kind = 'OperatorAction' and author > '' and coalesce(doc->>'actor_email', '') = '';

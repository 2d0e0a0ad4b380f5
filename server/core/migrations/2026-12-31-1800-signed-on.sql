-- As whom the sign-on of a company knows somebody, whatever their address is there by now.
create table signed_on (
  issuer text not null,
  subject text not null,
  account text not null references account on delete cascade,
  primary key (issuer, subject)
);
create index on signed_on (account);

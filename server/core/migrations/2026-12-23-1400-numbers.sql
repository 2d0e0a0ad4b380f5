-- The last number that was given in a series of a workspace, such as its tasks.
create table series (home text, name text, last bigint not null, primary key (home, name));

-- Short names by which records are found from anywhere. They stay taken, since old links hold them.
create table code (code text primary key, record text not null);

-- By which a server knows whether its key is that with which the others seal. Nobody learns the key from it.
create table secret_key (digest text not null);

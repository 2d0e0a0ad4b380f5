create extension if not exists btree_gin; -- lets an index on words begin with the kind

-- A search looks through one kind after another. Without the kind in the index, a word that stands in very many tasks would
-- be looked up among all of them, only to find no list.
drop index record_words_idx;
create index on record using gin (kind, words gin_trgm_ops) where words is not null;

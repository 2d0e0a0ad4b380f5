-- PostgreSQL puts off what new texts add to this index, until somebody's short task has to wait for the long texts of all others. Every
-- search goes through what is left, too. With less room for that, whoever saves a long text adds it at once.
alter index record_kind_words_idx set (gin_pending_list_limit = 256); -- kB
select gin_clean_pending_list('record_kind_words_idx');
